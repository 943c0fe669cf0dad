import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, contentChild, input, TemplateRef } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { PageState } from '@app/components/list/page-state';
import { Placeholders } from '@app/components/list/placeholders';
import { Search } from '@app/components/search/search';
import { NearDirective } from '@app/directives/near.directive';
import { capitalizeText } from '@app/util/texts';
import { Register } from './register';

/** The whole page of a `Register`. The template `#row` draws one of its records. */
@Component({
  selector: 'condo-register',
  imports: [Group, Header, IonButton, IonContent, IonIcon, IonSpinner, NearDirective, NgTemplateOutlet, PageState, Placeholders, Search],
  templateUrl: './condo-register.html',
  styleUrl: './condo-register.scss',
})
export class CondoRegister {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  readonly register = input.required<Register<any>>();
  readonly searchText = input.required<string>();
  readonly emptyText = input.required<string>();

  protected readonly row = contentChild.required<TemplateRef<unknown>>('row');
  protected readonly things = computed(() => `${this.register().options.thing}s`);
  protected readonly title = computed(() => capitalizeText(this.things()));
}
