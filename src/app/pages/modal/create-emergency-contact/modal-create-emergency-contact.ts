/*
 * Fills a small form with the contact at the given index, or leaves it empty for a new one, and
 * sends the change together with the list as it was shown. The answer is the complete list, which
 * is written into the residence and also handed to the page as it closes.
 */
import { Component, inject, input, OnInit } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { Observable, tap } from 'rxjs';
import { Field } from '@app/components/form/field';
import { textControl } from '@app/components/form/text-control';
import { injectCondo } from '@app/core/condo';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { EmergencyContact, Residence } from '@app/models/residence';
import { HouseholdForm } from '@app/pages/modal/household-form/household-form';
import { ResidenceService } from '@app/services/residence.service';
import { formatAnyTypedPhone } from '@app/util/formatters';

/** Adds somebody to call in an emergency, or changes one, and closes with the whole new list. */
@Component({
  selector: 'modal-create-emergency-contact',
  imports: [Field, HouseholdForm],
  template: `
    @let fields = form.controls;
    <household-form
      noun="contato"
      [group]="form"
      [isNew]="index() < 0"
      [coversScreen]="false"
      [request]="save"
      (saved)="page.close($event)"
    >
      <app-field label="Nome:" placeholder="Nome completo do contato" errors="* Nome é obrigatório" [control]="fields.name" />
      <app-field
        label="Telefone"
        type="tel"
        placeholder="Insira o telefone do contato"
        errors="* Telefone inválido"
        [mask]="formatPhone"
        [control]="fields.phone"
      />
      <app-field label="Parentesco:" placeholder="Ex: Pai, filho, irmão, sobrinho, etc" [control]="fields.parentage" />
    </household-form>
  `,
})
export class ModalCreateEmergencyContact implements OnInit {
  readonly residence = input.required<Residence>();
  readonly emergencyContacts = input<readonly EmergencyContact[]>([]);
  /** The place of the contact to edit in the list; -1 adds one. */
  readonly index = input.required<number>();
  readonly page = injectPage<EmergencyContact[]>();

  private readonly service = inject(ResidenceService);
  private readonly condo = injectCondo();
  protected readonly formatPhone = formatAnyTypedPhone;
  /**
   * The phone's limits count the punctuation of the mask: (41) 3123-4567 has 14 characters and
   * (41) 99123-4567 has 15.
   */
  protected readonly form = new FormGroup({
    name: textControl(Validators.required),
    phone: textControl(Validators.required, Validators.minLength(14), Validators.maxLength(15)),
    parentage: textControl(),
  });

  private readonly draft = new Draft<EmergencyContact>(() => this.form.getRawValue());

  ngOnInit(): void {
    // An index of -1 finds nothing in the array, so the form stays blank and the draft isn't
    // started.
    const contact = this.emergencyContacts()[this.index()];
    if (contact) {
      this.form.patchValue(contact);
      this.draft.start();
    }
  }

  protected readonly save = (): Observable<EmergencyContact[]> => {
    const residence = this.residence();
    // Gathered before send() is called on the draft, so the request carries what the draft held
    // until then.
    const change = { formers: this.draft.formers, contact: this.draft.read(), shown: this.emergencyContacts() };
    // Runs as soon as save is called, not when somebody subscribes to the answer.
    this.draft.send();
    // Whoever closes the form before the answer comes finds it in the list all the same.
    return this.service
      .changeEmergencyContact(this.condo._id, residence._id, change)
      .pipe(tap((saved) => (residence.emergencyContacts = saved)));
  };
}
