import { inject, Injectable, signal } from '@angular/core';
import { firstValueFrom, fromEvent, race, timer } from 'rxjs';
import { native } from '@app/device/native';
import { BackButton } from './back-button';
import { PageName, pageAt, segmentOf } from './page-table';
import { SessionService } from './session.service';

/** What the browser's history keeps for a page: how many pages lie below it, their names in the address, and the condo that they show. */
interface Entry {
  depth: number;
  segments: string[];
  condo?: string;
}

/** Milliseconds in which the browser reports a move, and in which several moves at once come to an end. */
const LONGEST_MOVE = 1000;
const REST = 100;

const here = (): Entry | null => history.state;

/** Whoever signs in comes from these, and asks for none of them. */
const BEFORE_SIGN_IN: readonly PageName[] = ['WelcomePage', 'LoginPage', 'SignUpStepOnePage', 'SignUpStepTwoPage'];

const pagesAt = (segments: string[]): PageName[] =>
  segments
    .map(pageAt)
    .filter((name) => name !== undefined)
    .filter((name) => !BEFORE_SIGN_IN.includes(name))
    .reverse();

function entryOf(depth: number, stack: string[], condo?: string): [Entry, string, string] {
  const segments = stack.filter(Boolean);
  return [{ depth, segments, condo }, '', `${location.pathname}${location.search}#/${segments.at(-1) ?? ''}`];
}

/** The key that the link of an e-mail has brought. */
export const keyInAddress = (name: 'activationKey' | 'invitation'): string | null => new URLSearchParams(location.search).get(name);

/** Removes a used key from the address, so that it is neither shared nor kept in the history. */
export const clearKeys = (): void => history.replaceState(history.state, '', location.pathname + location.hash);

/**
 * The browser's address and history follow the pages: one entry for each, and one below the first, so that going back
 * from there is noticed too. An entry names pages; their parameters stay out of it.
 */
@Injectable({ providedIn: 'root' })
export class Address {
  private readonly backButton = inject(BackButton);
  private readonly session = inject(SessionService);
  private nav!: HTMLIonNavElement;
  private depth = here()?.depth ?? 0;
  private isTouched = false;
  private isMoving = false;

  /** The pages that the address asks for, the first choice first. The home page leads there whoever may go. */
  readonly asked = signal(pagesAt(here()?.segments ?? [location.hash.slice(2)]));

  /** The condo in which the pages stood before a reload; the service may name another by now. */
  readonly condo = here()?.condo;

  attach(nav: HTMLIonNavElement): void {
    this.nav = nav;
    if (native('App')) {
      return;
    }
    nav.addEventListener('ionNavDidChange', () => void this.follow());
    addEventListener('popstate', () => void this.travel());
    // Browsers skip history entries that were made before the first touch.
    const touch = () => {
      this.isTouched = true;
      void this.follow();
    };
    addEventListener('click', touch, { once: true, capture: true });
  }

  private async follow(): Promise<void> {
    const stack = await this.segments();
    const condo = this.session.user?.defaultCondo?._id;
    if (this.isMoving) {
      return;
    }
    if (this.isTouched && this.depth > stack.length) {
      await this.moveTo(stack.length);
      return this.follow();
    }
    while (this.isTouched && this.depth < stack.length) {
      this.depth++;
      history.pushState(...entryOf(this.depth, stack.slice(0, this.depth), condo));
    }
    history.replaceState(...entryOf(this.depth, stack, condo));
  }

  private async segments(): Promise<string[]> {
    const pages = Array.from({ length: await this.nav.getLength() }, (_, index) => this.nav.getByIndex(index));
    return (await Promise.all(pages)).map((page) => segmentOf(page?.component));
  }

  /** Treats the browser's Back like the phone's back button. The browser returns to where it was until the pages have decided. */
  private async travel(): Promise<void> {
    if (this.isMoving) {
      return;
    }
    const entry = here();
    if (!entry) {
      // A typed address.
      location.reload();
      return;
    }
    this.isTouched = true;
    const presses = this.depth - (await this.moveTo(this.depth));
    // Going forward leads back to the page that is being left, also if it had only just come up.
    await this.follow();
    for (let press = 0; press < presses; press++) {
      void this.backButton.press();
    }
    if (entry.depth > this.depth) {
      this.asked.set(pagesAt(entry.segments.slice(-1)));
    }
  }

  /**
   * Yields how far back the browser was meanwhile. While the phone is busy it may report several presses at once, and
   * forget for them where it was told to go: it's told again, once it has come to rest.
   */
  private async moveTo(depth: number): Promise<number> {
    this.isMoving = true;
    let lowest = here()!.depth;
    for (let tries = 0; here()!.depth !== depth && tries < 5; tries++) {
      history.go(depth - here()!.depth);
      await firstValueFrom(race(fromEvent(window, 'popstate'), timer(LONGEST_MOVE)));
      lowest = Math.min(lowest, here()!.depth);
      if (here()!.depth !== depth) {
        await firstValueFrom(timer(REST));
      }
    }
    this.depth = here()!.depth;
    this.isMoving = false;
    return lowest;
  }
}
