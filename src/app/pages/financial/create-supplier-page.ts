/*
 * Runs one SupplierForm for both registering and changing a supplier. A supplier that was passed
 * in is at first only shown, until editSupplier unlocks the form. Phones and emails can be fetched
 * in clear one list at a time and are then put into the form. Submitting sends the form's draft as
 * an update or a creation, depending on whether there was a supplier, and closes the page if that
 * succeeds.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { FaceField } from '@app/components/face-field/face-field';
import { Portrait } from '@app/components/facts/portrait';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { formOf } from '@app/components/form/form-of';
import { Masked } from '@app/components/form/masked';
import { Header } from '@app/components/header/header';
import { Actions } from '@app/core/actions';
import { RevealedFields } from '@app/core/clear-values';
import { injectCondo } from '@app/core/condo';
import { injectPage } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { CondoContact } from '@app/models/contact';
import { isManager } from '@app/models/user';
import { CondoContactService } from '@app/services/condo-contact.service';
import { PersonalList, SupplierForm } from './supplier-form';

/** Registers a supplier, or shows one, who can then be changed. Closes with true once it's saved. */
@Component({
  selector: 'create-supplier-page',
  imports: [FaceField, Field, FormFrame, Header, IonButton, IonContent, Masked, Portrait],
  templateUrl: './create-supplier-page.html',
  styleUrl: './create-supplier-page.scss',
})
export class CreateSupplierPage {
  readonly supplier = input<CondoContact>();
  readonly page = injectPage<boolean>();

  private readonly actions = inject(Actions);
  private readonly contactService = inject(CondoContactService);
  protected readonly condo = injectCondo();
  protected readonly isManager = isManager(inject(SessionService).user);

  protected readonly form = formOf(this.supplier, (supplier) => new SupplierForm(supplier));
  private readonly isUnlocked = signal(false);
  /** The supplier is only shown yet. */
  protected readonly isView = computed(() => !!this.supplier() && !this.isUnlocked());
  /** The masked fields that can still be asked for in clear. */
  protected readonly masked = computed(() => {
    const { phones = [], emails = [] } = this.supplier() ?? {};
    // A list without entries has nothing to reveal. With two phones, no emails and nothing
    // revealed yet, this gives true for phones and false for emails.
    return { phones: phones.length > 0 && !this.revealed.has('phones'), emails: emails.length > 0 && !this.revealed.has('emails') };
  });
  /**
   * Stands below masked, which uses it, but a computed runs only when it is first read, and by
   * then the fields are set.
   */
  private readonly revealed = new RevealedFields<PersonalList>();

  protected editSupplier(): void {
    this.form().unlock();
    // isView follows from this flag. Nothing sets it back, so the page stays in editing until it
    // is gone.
    this.isUnlocked.set(true);
  }

  protected async enableFieldToEdit(list: PersonalList): Promise<void> {
    // Needs a supplier. Without one, masked gives false for both lists, so neither is on offer.
    const { _id } = this.supplier()!;
    const request = this.contactService.getCondoContactUnmaskedField<string[]>(this.condo._id, _id, list);
    const values = await this.revealed.reveal(list, request);
    if (values) {
      // An empty array is truthy too, so a list that turns out empty still reaches the form.
      this.form().reveal(list, values);
    } else {
      // Its field is still locked.
      this.revealed.forget(list);
    }
  }

  protected async onSubmit(): Promise<void> {
    // Read once before the request, so that the choice between update and creation and the wording
    // of the failure rest on the same supplier.
    const supplier = this.supplier();
    const { draft } = this.form();
    const { done } = await this.actions.run({
      loading: 'Registrando...',
      request: () =>
        supplier
          ? this.contactService.updateCondoContact(this.condo._id, supplier._id, draft)
          : this.contactService.createCondoContact(this.condo._id, draft),
      failure: { subTitle: `Não foi possível ${supplier ? 'atualizar' : 'criar'} o fornecedor.`, button: 'OK' },
    });
    // After a failure the page stays open with what was entered.
    if (done) {
      await this.page.close(true);
    }
  }
}
