/*
 * Collects a mark for each item of a place with an opinion and sends them as one draft. The form
 * is derived from the place given as input, and the mean on screen is derived from the form, so
 * both follow without handlers. Field order counts: the residences come before the form, which
 * takes the first of them as its preset.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonFooter } from '@ionic/angular/ion-footer';
import { watchControl } from '@app/components/form/errors';
import { formOf } from '@app/components/form/form-of';
import { FormPage } from '@app/components/form/form-page';
import { SelectField } from '@app/components/form/select-field';
import { StarField } from '@app/components/form/star-field';
import { TextArea } from '@app/components/form/text-area';
import { Group } from '@app/components/group/group';
import { Stars } from '@app/components/stars/stars';
import { Action } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { CondoRatingLocal } from '@app/models/condo-rating';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { CondoRatingLocalService } from '@app/services/condo-rating-local.service';
import { RatingForm } from './rating-form';

/** Rates a place, item by item. Closes with what the service has stored. */
@Component({
  selector: 'modal-rate-condo-rating',
  imports: [CustomLabelsPipe, FormPage, Group, IonFooter, SelectField, StarField, Stars, TextArea],
  templateUrl: './modal-rate-condo-rating.html',
  styleUrl: './modal-rate-condo-rating.scss',
})
export class ModalRateCondoRating {
  readonly condoRatingLocal = input.required<CondoRatingLocal>();
  readonly page = injectPage<{ stored: unknown }>();

  private readonly condo = injectCondo();
  private readonly ratingService = inject(CondoRatingLocalService);
  /**
   * Read once at construction, and a user must be signed in by then, as the lines below call its
   * methods without a check.
   */
  private readonly user = inject(SessionService).user!;

  /** Those who work for the condo rate without a unit. */
  protected readonly residences = this.user.isUser()
    ? this.user.getResidences().map((residence) => ({ value: residence, label: residence.identification }))
    : [];
  /**
   * With an empty list of residences the optional chain hands undefined to the form instead of
   * failing.
   */
  protected readonly form = formOf(this.condoRatingLocal, (place) => new RatingForm(place, this.residences[0]?.value));
  /**
   * Goes through a computed because the form itself is a signal: if it is replaced, the marks of
   * the new one are watched.
   */
  private readonly marks = watchControl(computed(() => this.form().group.controls.ratings));
  /**
   * Form controls are not signals, so a change of mark alone would not run this again. Reading
   * marks() first creates that dependency.
   */
  protected readonly finalRating = computed(() => this.marks() && this.form().finalRating());

  /**
   * Takes the body from whichever form is current when the function runs.
   */
  private readonly draft = new Draft(() => this.form().body());
  protected readonly rating: Action<{ stored: unknown }> = {
    loading: 'Avaliando...',
    request: () => this.ratingService.rate(this.condo._id, this.condoRatingLocal()._id, this.draft),
    success: 'Item registrado com sucesso',
    failure: { message: 'Não foi possível avaliar este local, verifique sua conexão e tente novmente' },
  };
}
