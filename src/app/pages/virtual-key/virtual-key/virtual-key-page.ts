/*
 * Sends the command of one key beside its camera and lets an edit or a removal end the page. The
 * key comes in as an input, but the methods work on the followed record made from it. A press
 * reports through status and errorMessage and leaves the page open. A successful edit or removal
 * closes it with true, on which the list page refreshes its keys.
 */
import { Component, inject, input, signal } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { PopoverItem } from '@app/components/popover-list/popover-list.component';
import { RowIcon } from '@app/components/record-row/row-icon';
import { ViewCameraComponent } from '@app/components/view-camera/view-camera.component';
import { Actions, followRecord } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { Camera } from '@app/models/camera';
import { Status } from '@app/models/status';
import { isManager } from '@app/models/user';
import { KEY_ICONS, VirtualKey } from '@app/models/virtual-key';
import { VirtualKeyTrigger } from '@app/services/virtual-key-trigger';
import { VirtualKeyService } from '@app/services/virtual-key.service';
import { HoldButton } from '../hold-button';

/** Opens a gate while its camera shows who stands there. Closes with true once a manager has changed or removed the key. */
@Component({
  selector: 'virtual-key-page',
  imports: [Header, HoldButton, IonBadge, IonButton, IonContent, IonFooter, IonIcon, IonProgressBar, RowIcon, ViewCameraComponent],
  templateUrl: './virtual-key-page.html',
  styleUrl: './virtual-key-page.scss',
})
export class VirtualKeyPage {
  readonly virtualKey = input.required<VirtualKey>();
  readonly camera = input.required<Camera>();
  /**
   * The type argument allows true as the result; edit and delete are the places that pass it.
   */
  readonly page = injectPage<true>();

  private readonly actions = inject(Actions);
  private readonly navigation = inject(Navigation);
  private readonly virtualKeyService = inject(VirtualKeyService);
  private readonly virtualKeyTrigger = inject(VirtualKeyTrigger);
  private readonly condo = injectCondo();
  protected readonly isAdmin = isManager(inject(SessionService).user);

  /**
   * Built from the input, a way to fetch the record by its id, and the event that tells of changed
   * keys. Read it through key() at the moment of use, as the methods below do, and not through the
   * virtualKey input.
   */
  protected readonly key = followRecord(
    this.virtualKey,
    (id) => this.virtualKeyService.getById(this.condo._id, id),
    'VIRTUAL-KEYS-CHANGED',
  );
  protected readonly icons = KEY_ICONS;
  /** The status of the last press. */
  protected readonly status = new Status();
  /**
   * Within this class, only the failure callback of trigger writes it.
   */
  protected readonly errorMessage = signal('');

  protected async trigger(): Promise<void> {
    // Read once, so that the command and the name in a failure message belong to the same record
    // even if key changes meanwhile.
    const key = this.key();
    // The callback runs for the wording of a failure and does two things with one text: it keeps
    // it in errorMessage for the page and returns it for the dialog. An empty reason falls back to
    // the default sentence.
    await this.virtualKeyTrigger.fire(this.condo._id, key, this.status, (reason) => {
      const message = reason || `Não foi possível enviar o comando para ${key.name}, verifique sua conexão e tente novamente!`;
      this.errorMessage.set(message);
      return { title: 'Não foi possível enviar o comando', message };
    });
  }

  protected openPopover(event: Event): void {
    void this.navigation.openPopover('PopoverListComponent', event, {
      popoverItems: [
        new PopoverItem('Editar chave virtual', () => void this.edit()),
        new PopoverItem('Remover chave virtual', () => void this.delete(), true, true),
      ],
    });
  }

  private async edit(): Promise<void> {
    // Closing the form without a truthy result keeps this page open.
    if (await this.navigation.openModal('CreateVirtualKeyPage', { virtualKey: this.key() })) {
      await this.page.close(true);
    }
  }

  private async delete(): Promise<void> {
    const { done } = await this.actions.run({
      loading: 'Excluindo...',
      // The id is read when the request is made, not when the options are built.
      request: () => this.virtualKeyService.delete(this.condo._id, this.key()._id),
      timeout: 0,
      failure: 'Não foi possivel remover a chave, verifique sua conexão e tente novamente.',
    });
    // After a failure the page stays, so the removal can be tried again from the popover.
    if (done) {
      await this.page.close(true);
    }
  }
}
