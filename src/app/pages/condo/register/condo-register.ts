/*
 * Draws the page around whichever `Register` it is given, and leaves the look of a record to the
 * template that the parent places inside. Title and error text are derived from the register's
 * singular noun, so they follow the input.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, contentChild, input, TemplateRef } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { PageState } from '@app/components/list/page-state';
import { Search } from '@app/components/search/search';
import { capitalizeText } from '@app/util/texts';
import { Register } from './register';

/** The whole page of a `Register`. The template `#row` draws one of its records. */
@Component({
  selector: 'condo-register',
  imports: [Group, Header, IonButton, IonContent, IonIcon, ListFrame, NgTemplateOutlet, PageState, ReactiveFormsModule, Search],
  templateUrl: './condo-register.html',
  // The page lays out its header and content itself.
  styles: ':host { display: contents; }',
})
export class CondoRegister {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  readonly register = input.required<Register<any>>();
  readonly searchText = input.required<string>();
  readonly emptyText = input.required<string>();

  /**
   * Required: without a `#row` template in the content, reading it throws.
   */
  protected readonly row = contentChild.required<TemplateRef<unknown>>('row');
  /**
   * Forms the plural with a plain "s", "pet" to "pets", so `thing` has to be a noun that allows
   * this.
   */
  private readonly things = computed(() => `${this.register().options.thing}s`);
  protected readonly title = computed(() => capitalizeText(this.things()));
  /**
   * The wording "dos" also asks for a masculine noun.
   */
  protected readonly errorText = computed(
    () => `Não foi possível obter os dados dos ${this.things()}, clique no botão abaixo para tentar novamente...`,
  );
}
