/*
 * Connects the ad form to the service, for a new ad as well as for a change. The form is built
 * from the input in ngOnInit, and the saving action later takes the draft from it. Whether an ad
 * was passed in decides between creating and updating. After a successful request the action
 * yields the values as written, which fit the result the page closes with.
 */
import { Component, inject, input, OnInit } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonItem } from '@ionic/angular/ion-item';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { map, Observable } from 'rxjs';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { Field } from '@app/components/form/field';
import { FormPage } from '@app/components/form/form-page';
import { MoneyField } from '@app/components/form/money-field';
import { choicesOf, SelectField } from '@app/components/form/select-field';
import { TextArea } from '@app/components/form/text-area';
import { Group } from '@app/components/group/group';
import { SeparatorComponent } from '@app/components/separator/separator.component';
import { Action } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { injectPage } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { Advertise, AdvertiseValues, CATEGORIES_LABEL, CONDITIONS_LABEL } from '@app/models/advertise';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { ClassificadoService } from '@app/services/classificado.service';
import { AdForm, LONGEST_DESCRIPTION, LONGEST_PRICE } from './ad-form';

/** Writes an ad, or changes one, and closes with it. */
@Component({
  selector: 'create-classificado-page',
  imports: [
    CustomLabelsPipe,
    Field,
    FilePickerComponent,
    FormPage,
    Group,
    IonItem,
    IonToggle,
    MoneyField,
    ReactiveFormsModule,
    SelectField,
    SeparatorComponent,
    TextArea,
  ],
  templateUrl: './create-classificado-page.html',
})
export class CreateClassificadoPage implements OnInit {
  /**
   * Left out for a new ad.
   */
  readonly ad = input<Advertise>();
  /**
   * The list page reads the public flag of this result to choose the scope it shows next.
   */
  readonly page = injectPage<{ ad: AdvertiseValues }>();

  private readonly ads = inject(ClassificadoService);
  private readonly user = inject(SessionService).user!;
  protected readonly condo = injectCondo();

  protected readonly longestDescription = LONGEST_DESCRIPTION;
  protected readonly longestPrice = LONGEST_PRICE;
  protected readonly categories = choicesOf(CATEGORIES_LABEL);
  protected readonly conditions = choicesOf(CONDITIONS_LABEL);
  /**
   * Empty until ngOnInit, as it depends on an input. Nothing in the constructor or in the field
   * initializers may read it directly.
   */
  protected form!: AdForm;
  protected readonly saving: Action<AdvertiseValues> = {
    loading: 'Criando...',
    // Runs when the action is started, long after the form is there. Both service calls get the
    // draft itself and not plain values, so an update can lay the changes over what the ad has
    // become meanwhile.
    request: () => {
      const ad = this.ad();
      const { draft } = this.form;
      const saved: Observable<unknown> = ad ? this.ads.update(this.condo._id, ad._id, draft) : this.ads.create(this.condo._id, draft);
      // Replaces the answer of the service, whatever its shape, with the values of the draft. They
      // are read once the answer is there, so a failed request yields none.
      return saved.pipe(map(() => draft.read()));
    },
    failure: { message: 'Não foi possível criar seu anúncio, tente novmente' },
  };

  ngOnInit(): void {
    // Passes undefined on for a new ad, which makes AdForm keep its defaults.
    this.form = new AdForm(this.user, this.ad());
  }
}
