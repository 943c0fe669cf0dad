/*
 * Shows the guests of a liberation as buttons, at first only a few, and opens a menu for the one
 * that is tapped. From the menu the gate goes on to a page that creates an access or to the one
 * that edits the contact. The guests come straight from `liberation`, so after `edited` it is for
 * the parent to bring in the changed record. The component's own state is just whether the guests
 * are expanded.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { IonIcon } from '@app/components/ion-icon';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { FaceDirective } from '@app/directives/face.directive';
import { CondoContact, Contact } from '@app/models/contact';
import { GateOccurrence } from '@app/models/occurrence';

/**
 * With five guests, three are drawn with "Ver mais" after them; with exactly three, nothing is cut
 * off and the button is left out.
 */
const FEW = 3;

/** Whom a liberation lets in, for the gate: a tap on a guest registers the visit or corrects what the register says. */
@Component({
  selector: 'app-guests',
  imports: [FaceDirective, IonIcon],
  template: `
    <strong>Convidados:</strong>
    <div>
      @for (guest of shown(); track guest._id) {
        <button type="button" class="guest" (click)="createAccessFromContact($event, guest)">
          <img alt="" width="32" height="32" [face]="guest.picture" />
          {{ guest.shortFullName }}
          @if (liberation().isOpened()) {
            <ion-icon name="chevron-down-circle-outline" />
          }
        </button>
      }
      @if (shown().length < guests().length) {
        <button type="button" class="more" (click)="expandOccurrence($event)">
          Ver mais
          <ion-icon name="chevron-down" />
        </button>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      margin-top: var(--app-space-3);
      font-size: var(--app-text-small);
    }
    div {
      display: flex;
      flex-wrap: wrap;
      gap: var(--app-space-2);
      margin-top: var(--app-space-1);
    }
    /* Above a card that can be tapped anywhere. */
    button {
      position: relative;
      z-index: 1;
      display: flex;
      align-items: center;
      gap: var(--app-space-2);
      min-height: var(--app-target);
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      font-size: var(--app-text);
      text-align: start;
    }
    .guest {
      padding: 0 var(--app-space-3) 0 var(--app-space-2);
      border-radius: 99px;
      background: var(--ion-color-light);
    }
    .more {
      color: var(--ion-color-primary);
      font-weight: 600;
    }
    ion-icon {
      font-size: 20px;
    }
  `,
})
export class Guests {
  readonly liberation = input.required<GateOccurrence>();
  /** A guest's record has been changed. */
  readonly edited = output();

  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly isExpanded = signal(false);
  protected readonly guests = computed(() => this.liberation().condoContacts);
  protected readonly shown = computed(() => (this.isExpanded() ? this.guests() : this.guests().slice(0, FEW)));

  protected expandOccurrence(tap: Event): void {
    tap.stopPropagation();
    this.isExpanded.set(true);
  }

  protected async createAccessFromContact(tap: Event, contact: Contact): Promise<void> {
    // Comes before the check, so a tap on a guest of a liberation that isn't open does nothing at
    // all, not even for a card around it.
    tap.stopPropagation();
    // Kept for the handler below: the access is created for the liberation that was tapped, even
    // if the input changes while the menu stands.
    const occurrence = this.liberation();
    if (!occurrence.isOpened()) {
      return;
    }
    const buttons: SheetButton[] = [
      {
        text: 'Criar acesso',
        icon: 'swap-horizontal',
        // The cast is for the types alone and checks nothing when it runs.
        handler: () => void this.navigation.push('GateNewAccessPage', { contact: contact as CondoContact, occurrence }),
      },
      { text: 'Editar', icon: 'create-outline', handler: () => void this.edit(contact) },
    ];
    await this.dialogs.sheet({ title: contact.shortFullName, buttons, cancel: 'Cancelar' });
  }

  private async edit(contact: Contact): Promise<void> {
    // The event carries nothing, and is sent only if the page answered with something truthy.
    if (await this.navigation.ask('NewCondoContactPage', { contact: contact as CondoContact })) {
      this.edited.emit();
    }
  }
}
