/*
 * Shows the condo's switches and saves the ones that were turned. What is shown combines two
 * sources: the session's latest condo and, laid over it, the turns made here and not yet saved.
 * Saving translates each turned switch into its parameter value, sends these through CondoSettings
 * and then merges them into the session's condo.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { injectPage } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { Condo } from '@app/models/condo';
import { CondoSettings } from '@app/services/condo-settings';
import { CondoSwitch, switchesOf } from './condo-switches';

/** Turns the features of a condo on and off. */
@Component({
  selector: 'condo-config-page',
  imports: [Group, Header, IonButton, IonContent, IonItem, IonToggle],
  template: `
    <app-header title="Configuração">
      <ion-button end (click)="onSubmit()">Salvar</ion-button>
    </app-header>
    <ion-content>
      <app-group>
        @for (entry of switches(); track entry.key) {
          <ion-item>
            <ion-toggle justify="space-between" [checked]="entry.isOn" (ionChange)="turn(entry, $event.detail.checked)">
              <strong>{{ entry.title }}</strong>
              <p>{{ entry.explanation }}</p>
            </ion-toggle>
          </ion-item>
        }
      </app-group>
    </ion-content>
  `,
})
export class CondoConfigPage {
  readonly condo = input.required<Condo>();

  private readonly session = inject(SessionService);
  private readonly settings = inject(CondoSettings);
  readonly page = injectPage();

  /** The switches that were turned here, by key. Only these are sent. The others follow what somebody else saves meanwhile. */
  private readonly turned = signal<Record<string, boolean>>({});
  protected readonly switches = computed(() => {
    const condo = this.session.latest(this.condo());
    // `===` binds tighter than `??`: a turn made here wins, even when it is false, and otherwise
    // the stored parameter is compared with the entry's `on` value. A parameter with another value
    // or none shows as off.
    return switchesOf(condo).map((entry) => ({ ...entry, isOn: this.turned()[entry.key] ?? condo.params[entry.key] === entry.on }));
  });

  protected turn({ key }: CondoSwitch, isOn: boolean): void {
    // Makes a new object, as the signal wouldn't report a change made inside the old one.
    this.turned.update((turned) => ({ ...turned, [key]: isOn }));
  }

  protected async onSubmit(): Promise<void> {
    const condo = this.session.latest(this.condo());
    // A switch turned on and off again still has its key here, so it is sent with its final
    // position.
    const turned = this.switches().filter(({ key }) => key in this.turned());
    // Each switch has its own pair of values: one with on "A" and off "B" that was turned off
    // gives { key: "B" }.
    const params = Object.fromEntries(turned.map(({ key, isOn, on, off }) => [key, isOn ? on : off]));
    // The callback runs after a successful request and before the page closes. It spreads the
    // former params first, so those that weren't sent survive.
    await this.settings.save(this.page, condo, { params }, () =>
      this.session.changeCondo(condo, { params: { ...condo.params, ...params } }),
    );
  }
}
