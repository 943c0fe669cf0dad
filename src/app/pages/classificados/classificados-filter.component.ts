/*
 * Lets somebody edit a copy of the filter and hands it back when the page closes. The form starts
 * with the defaults, ngOnInit puts the current filter in, and dismissWithData closes the page with
 * what the form holds. The list behind learns nothing before that, so leaving in another way
 * changes nothing there. The chosen scope is also followed as a signal, which shows the field for
 * the city among public ads alone.
 */
import { Component, input, OnInit } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormBuilder } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { ChoiceButtons } from '@app/components/form/choice-buttons';
import { Field } from '@app/components/form/field';
import { Choice, choicesOf, SelectField } from '@app/components/form/select-field';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { injectCondo } from '@app/core/condo';
import { injectPage } from '@app/core/navigation';
import { CATEGORIES_LABEL, CONDITIONS_LABEL } from '@app/models/advertise';
import { capitalizeText } from '@app/util/texts';
import { AdFilter, NO_FILTER } from './ad-feed';

/** Which ads the list shows, and in which order. Only "Filtrar" changes it. */
@Component({
  selector: 'classificados-filter-component',
  imports: [ChoiceButtons, Field, Header, IonButton, IonContent, IonFooter, IonIcon, SelectField],
  template: `
    @let fields = form.controls;
    <app-header title="Filtros"><ion-button end (click)="dismissWithData()">Filtrar</ion-button></app-header>
    <ion-content>
      <div class="page-column">
        <app-field
          label="Título ou descrição"
          placeholder="Pesquisar"
          [clearable]="true"
          [control]="fields.term"
          (keyup.enter)="dismissWithData()"
        />
        <app-choice-buttons label="Ordenação por" [choices]="orders" [control]="fields.$sort" />
        <app-choice-buttons label="Selecione o tipo de anúncio" [choices]="scopes" [control]="fields.adType" />
        <app-select-field label="Selecione a categoria" cancelText="Cancelar" [choices]="categories" [control]="fields.category" />
        @if (scope() === 'PUBLIC_ADS') {
          <app-field
            label="Localização"
            placeholder="Digite uma cidade"
            [clearable]="true"
            [control]="fields.city"
            (keyup.enter)="dismissWithData()"
          />
        }
        <app-choice-buttons label="Condição" [choices]="conditions" [control]="fields.state" />
      </div>
    </ion-content>
    <ion-footer>
      <ion-button fill="clear" (click)="resetFilter()"><ion-icon slot="start" name="close" />Limpar</ion-button>
      <ion-button (click)="dismissWithData()"><ion-icon slot="start" name="search" />Filtrar</ion-button>
    </ion-footer>
  `,
})
export class ClassificadosFilterComponent implements OnInit {
  /**
   * The filter in force when the page opens. Without one, the form shows the defaults.
   */
  readonly filterValues = input<AdFilter>();
  readonly page = injectPage<AdFilter>();

  /**
   * The group is non-nullable, so NO_FILTER gives both the first values and those that reset
   * returns to.
   */
  protected readonly form = new FormBuilder().nonNullable.group(NO_FILTER);
  /**
   * Undefined until adType emits for the first time. The subscription exists before ngOnInit runs,
   * so the setValue there gives it its first value, even when that equals the default.
   */
  protected readonly scope = toSignal(this.form.controls.adType.valueChanges);

  /**
   * The values are sort keys that go into the query as they are; a leading minus means descending.
   */
  protected readonly orders: Choice<string>[] = [
    { value: 'price', label: 'Menor preço' },
    { value: '-createdAt', label: 'Recentes' },
    { value: '-price', label: 'Maior preço' },
  ];
  /**
   * injectCondo needs an injection context, which a field initializer has and a later method would
   * not.
   */
  protected readonly scopes: Choice<string>[] = [
    { value: 'MY_CONDO_ADS', label: capitalizeText(injectCondo().words.condo.singular) },
    { value: 'MY_ADS', label: 'Meus anúncios' },
    { value: 'PUBLIC_ADS', label: 'Todos' },
  ];
  /**
   * The empty value stands for no condition, and the feed then leaves the category out of its
   * query.
   */
  protected readonly categories = [{ value: '', label: 'Todas as categorias' }, ...choicesOf(CATEGORIES_LABEL)];
  protected readonly conditions = [{ value: '', label: 'Todos' }, ...choicesOf(CONDITIONS_LABEL)];

  ngOnInit(): void {
    // Inputs are not set yet in the constructor, hence ngOnInit. setValue throws when a key is
    // missing or unknown, so the filter must have exactly the fields of NO_FILTER.
    this.form.setValue(this.filterValues() ?? NO_FILTER);
  }

  /**
   * Puts the scope back to MY_CONDO_ADS too, unlike resetFilter of the feed, which keeps it. The
   * page stays open, and the list changes once "Filtrar" is tapped.
   */
  protected resetFilter(): void {
    this.form.reset();
  }

  protected dismissWithData(): void {
    // The raw value has all fields, also the city when its field is hidden: "Itu" typed among
    // public ads is still sent after switching to MY_ADS, where the feed ignores it.
    void this.page.close(this.form.getRawValue());
  }
}
