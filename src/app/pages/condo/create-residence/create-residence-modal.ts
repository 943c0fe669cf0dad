/*
 * Asks for the details of a new unit, sends them and closes with the finished record. The type of
 * the condo decides which fields are shown, and from these come the form, its rules and the body
 * that is sent. A draft ties the form to the request, while a signal keeps a second sending from
 * starting before the first has ended.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Draft } from '@app/core/draft';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { CepField } from '@app/components/form/cep-field';
import { DateField } from '@app/components/form/date-field';
import { isInvalid } from '@app/components/form/errors';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { Header } from '@app/components/header/header';
import { AppError } from '@app/models/app-error';
import { Json } from '@app/models/entity';
import { Residence, ResidenceBuilder } from '@app/models/residence';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { injectPage } from '@app/core/navigation';
import { ResidenceService } from '@app/services/residence.service';
import { createResidenceForm, RESIDENCE_FIELDS, residenceBody } from './residence-form';

/** Creates one unit in the signed-in person's condo, and closes with it. */
@Component({
  selector: 'create-residence-modal',
  imports: [CepField, CustomLabelsPipe, DateField, Field, FormFrame, Header, IonButton, IonContent, IonSpinner],
  templateUrl: './create-residence-modal.html',
})
export class CreateResidenceModal {
  private readonly actions = inject(Actions);
  private readonly residenceService = inject(ResidenceService);
  readonly page = injectPage<Residence>();

  /**
   * The fields from here to the draft build on one another: the condo gives the type, the type the
   * fields, and these the form. Moving one above its source would leave it undefined.
   */
  private readonly condo = injectCondo();
  /**
   * A condo without a type is treated as an apartment building, so there is a list of fields in
   * any case.
   */
  private readonly type = this.condo.type || 'APARTMENT';
  protected readonly fields = RESIDENCE_FIELDS[this.type];
  protected readonly residenceForm = createResidenceForm(this.fields);
  /**
   * Worked out once when the modal opens: opened on 2030-05-01, it allows dates up to 2040-05-01.
   */
  protected readonly maxDate = dayjs().add(10, 'years').format(DAY);
  protected readonly sending = signal(false);
  /**
   * Gets a function and not a value, so the body is made from what the form holds at the time of
   * reading.
   */
  private readonly draft = new Draft(() => residenceBody(this.type, this.residenceForm.getRawValue()));
  protected readonly isInvalid = isInvalid(this.residenceForm);

  protected async save(): Promise<void> {
    // A second tap while the request is under way ends here; otherwise the same unit could be sent
    // twice.
    if (this.sending()) {
      return;
    }
    this.sending.set(true);
    // The fields stay open meanwhile.
    const unit = this.draft.read();
    const outcome = await this.actions.run({
      request: () => this.residenceService.createResidenceOnCondo(this.condo._id, this.draft),
      failure: (error) => this.describe(error),
    });
    if (outcome.done) {
      // The answer is used just for its id. The rest of the record comes from `unit`, which was
      // read before the request and so isn't touched by later typing.
      const { _id } = outcome.value as Json;
      await this.page.close(ResidenceBuilder.build({ ...unit, _id }));
    }
    // Reached after success and failure alike, so after an error the person can correct the fields
    // and send again.
    this.sending.set(false);
  }

  private describe({ originalErrorMessage, messageTitle, type }: AppError): string {
    const { words } = this.condo;
    const residence = words.residence.singular;
    // Recognised by the database's own wording in the raw message, before the general texts, since
    // the person can mend this one by choosing another identification.
    if (originalErrorMessage.includes('duplicate key error')) {
      return `Já existe um(a) ${residence} com essa identificação no(a) ${words.condo.singular}.`;
    }
    // After a timeout the general text is shown even if the error brings a title. Other errors
    // show their title, and an empty one falls back to the general text too.
    const isLate = type === AppError.TYPES.TIMEOUT_ERROR;
    return (!isLate && messageTitle) || `Não foi possível criar ${residence}. Tente novamente...`;
  }
}
