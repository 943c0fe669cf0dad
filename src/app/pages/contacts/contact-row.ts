import { Component, computed, input } from '@angular/core';
import { IonIcon } from '@app/components/ion-icon';
import { FaceDirective } from '@app/directives/face.directive';
import { Contact } from '@app/models/contact';
import { PhonePipe } from '@app/pipes/phone.pipe';
import { formatTypedCpf } from '@app/util/formatters';

/**
 * A contact in a list: the name, given as the button's text, and how to recognise and reach the person. Further lines are
 * marked with `line`, what stands at the end of the row with `end`.
 */
@Component({
  selector: 'button[contactRow]',
  imports: [FaceDirective, IonIcon, PhonePipe],
  host: { type: 'button', '[class.selected]': 'selected()', '[attr.aria-pressed]': 'selected()' },
  template: `
    @let person = contact();
    <span class="face">
      <img alt="" width="48" height="48" [face]="person.picture" />
      @if (selected()) {
        <ion-icon name="checkmark" aria-hidden="true" />
      }
    </span>
    <span class="lines">
      <strong><ng-content /></strong>
      <span><ion-icon name="call-outline" aria-label="Telefone" /> {{ (person.phone | phonePipe) || 'Não informado' }}</span>
      @if (!forResident()) {
        <span><ion-icon name="mail-outline" aria-label="E-mail" /> {{ person.email || 'Não informado' }}</span>
      }
      @for (document of documents(); track $index) {
        <span><ion-icon name="card-outline" aria-hidden="true" /> {{ document }}</span>
      }
      <ng-content select="[line]" />
    </span>
    <ng-content select="[end]" />
  `,
  styleUrl: './contact-row.scss',
})
export class ContactRow {
  readonly contact = input.required<Contact>();
  /** Whether a resident reads the row, who sees no e-mail, and a CPF with its punctuation. */
  readonly forResident = input(false);
  /** Whether the contact is chosen, or nothing where a tap doesn't choose. */
  readonly selected = input<boolean>();

  protected readonly documents = computed(() =>
    this.contact().ids.map(({ type, typeLabel, number }) => {
      const shown = this.forResident() && type === 'CPF' ? formatTypedCpf(number) : number;
      return `${typeLabel ?? ''}: ${shown || 'Não registrado'}`;
    }),
  );
}
