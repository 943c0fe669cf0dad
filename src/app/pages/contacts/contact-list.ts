import { signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { debounceTime, Observable, of, switchMap, tap } from 'rxjs';
import { textControl } from '@app/components/form/text-control';
import { PageAnswer, PagedList } from '@app/core/paged-list';
import { CondoContact } from '@app/models/contact';
import { Query } from '@app/util/query';
import { CONTACT_DETAILS, contactFilter, contactPage, numberFilter } from './contact-search';

/** Pause in typing before a search is sent (ms). */
const PAUSE = 700;

/** The condo's contact register, page by page, and the text that filters it. For the fields of a page. */
export class ContactList {
  readonly searchControl = textControl();
  /** What stands in the search field. */
  readonly text = signal('');
  /** Whether somebody is typing: from a letter until the search is sent. */
  readonly searching = signal(false);
  /** The number of contacts found, as the service tells it. */
  readonly total = signal<PageAnswer<CondoContact>['count']>(undefined);
  /** The text whose contacts are listed. */
  readonly searched = signal('');
  readonly contacts = new PagedList<CondoContact>(({ page, limit }) => this.getPage(page, limit));

  constructor(
    private readonly request: (query: Query) => Observable<PageAnswer<CondoContact>>,
    private readonly populate: Query[] = CONTACT_DETAILS,
  ) {
    this.searchControl.valueChanges
      .pipe(
        tap((text) => {
          this.text.set(text);
          this.searching.set(true);
        }),
        debounceTime(PAUSE),
        takeUntilDestroyed(),
      )
      // In place of a load that is still on its way with the text before, or has failed.
      .subscribe(() => void this.contacts.load());
  }

  /** The name that was looked for in vain, so that nobody types it again for a newcomer; numbers and addresses are no names. */
  newcomer(): string {
    const text = this.searched();
    return this.contacts.status.isSuccess() && !this.contacts.items().length && !/[\d@]/.test(text) ? text.trim().replace(/\s+/g, ' ') : '';
  }

  private getPage(page: number, limit: number): Observable<PageAnswer<CondoContact>> {
    if (page === 0) {
      this.searched.set(this.searchControl.value);
      this.searching.set(false);
    }
    const text = this.searched();
    const ask = (filter: Query) => this.request({ ...contactPage(page, limit, this.populate), ...filter });
    const digits = numberFilter(text);
    return ask(contactFilter(text)).pipe(
      switchMap((found) => (digits && !Number(found.count) ? ask(digits) : of(found))),
      tap(({ count }) => this.total.set(count)),
    );
  }
}
