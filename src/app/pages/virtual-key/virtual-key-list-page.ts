/*
 * Loads the keys of the condo and sends a chosen key one of three ways: with a camera it opens a
 * modal page, without one it gives a manager a sheet of actions, and for anyone else it fires the
 * command at once. Firing and the camera modal share one status. When a modal reports a change the
 * list is refreshed, whereas a deletion takes just the one key out of it.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { RowIcon } from '@app/components/record-row/row-icon';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { WholeList } from '@app/core/whole-list';
import { vibrate } from '@app/device/vibration';
import { Camera } from '@app/models/camera';
import { Status } from '@app/models/status';
import { isManager } from '@app/models/user';
import { KEY_ICONS, VirtualKey } from '@app/models/virtual-key';
import { VirtualKeyTrigger } from '@app/services/virtual-key-trigger';
import { VirtualKeyService } from '@app/services/virtual-key.service';
import { HoldButton } from './hold-button';

/** The colours that the tiles take in turn. */
const COLOURS = ['#0b5e63', '#1c5fa8', '#b3261e', '#23744a', '#7b3f98', '#a04a00', '#3b4cb8', '#b0246a', '#4d6b14', '#505e60'];

/** What the person can open. Those keys that have a camera open beside its picture. */
@Component({
  selector: 'virtual-key-list-page',
  imports: [Header, HoldButton, IonButton, IonContent, IonIcon, IonProgressBar, ListFrame, RowIcon],
  templateUrl: './virtual-key-list-page.html',
  styleUrl: './virtual-key-list-page.scss',
})
export class VirtualKeyListPage {
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly virtualKeyService = inject(VirtualKeyService);
  private readonly virtualKeyTrigger = inject(VirtualKeyTrigger);
  private readonly condo = injectCondo();
  /**
   * Worked out once, when the page is built; a later change of the user does not reach it.
   */
  protected readonly isAdmin = isManager(inject(SessionService).user);

  protected readonly colours = COLOURS;
  protected readonly icons = KEY_ICONS;
  /**
   * One status serves the whole page, not one for each key.
   */
  protected readonly triggerStatus = new Status();
  /**
   * The query asks for the camera along with each key, because trigger decides by key.camera and
   * passes that record on to the modal.
   */
  protected readonly keys = new WholeList(() => {
    const query = { $populate: [{ path: 'camera' }], $sort: 'createdAt' };
    return this.virtualKeyService.get(this.condo._id, query);
  });

  constructor() {
    // A constructor cannot wait, so the page is built before the keys have arrived.
    void this.keys.load();
    follow(this.keys, 'VIRTUAL-KEYS-CHANGED');
    // There may be no line at the gate.
    this.navigation.preload('VirtualKeyPage');
  }

  /**
   * The camera is looked at before the role, so for such a key even a manager gets the camera page
   * and not the sheet.
   */
  protected async trigger(key: VirtualKey): Promise<void> {
    if (key.camera) {
      await this.openVirtualKeyWithCamera(key.camera, key);
    } else if (this.isAdmin) {
      await this.showActionSheet(key);
    } else {
      await this.continueTrigger(key);
    }
  }

  private async continueTrigger(key: VirtualKey): Promise<void> {
    this.triggerStatus.setAsProcessing();
    // The callback words a failure. A reason that is given wins over both default texts; without
    // one, a key with a geoLocation is named in the message and another key is not.
    const done = await this.virtualKeyTrigger.fire(this.condo._id, key, this.triggerStatus, (reason) =>
      key.geoLocation
        ? {
            title: 'Erro',
            message: reason || `Não foi possível realizar enviar o comando para ${key.name}, verifique sua conexão e tente novamente!`,
          }
        : {
            title: 'Não foi possível enviar o comando',
            message: reason || 'Não foi possível enviar o comando do acionamento, verifique sua conexão e tente novamente',
          },
    );
    if (done) {
      vibrate(500);
      await this.dialogs.success('Comando enviado com sucesso', 2500);
    }
  }

  private async openVirtualKeyWithCamera(camera: Camera, virtualKey: VirtualKey): Promise<void> {
    this.triggerStatus.setAsProcessing();
    // Waits until the modal closes. VirtualKeyPage closes itself with true after an edit or a
    // removal, and that is what calls for the refresh below.
    const isChanged = await this.navigation.openModal('VirtualKeyPage', { camera, virtualKey });
    // Ends the processing state once the modal has closed, whether or not a command was sent
    // there; presses in the modal have a status of their own.
    this.triggerStatus.setAsSuccess();
    if (isChanged) {
      await this.keys.refresh();
    }
  }

  private showActionSheet(key: VirtualKey): Promise<void> {
    // The handlers discard their promises with void, so the sheet gets undefined back and has
    // nothing of the work to wait for.
    return this.dialogs.sheet({
      buttons: [
        { text: 'Acionar', icon: 'key-outline', handler: () => void this.continueTrigger(key) },
        { text: 'Editar', icon: 'create-outline', handler: () => void this.edit(key) },
        { text: 'Apagar', icon: 'trash-outline', role: 'destructive', handler: () => void this.delete(key) },
      ],
      cancel: 'Cancelar',
    });
  }

  protected async create(): Promise<void> {
    // A modal that closes without a truthy result leaves the list as it is.
    if (await this.navigation.openModal('CreateVirtualKeyPage')) {
      await this.keys.refresh();
    }
  }

  private async edit(virtualKey: VirtualKey): Promise<void> {
    // The same modal as in create; the key that is passed along is the difference.
    if (await this.navigation.openModal('CreateVirtualKeyPage', { virtualKey })) {
      await this.keys.refresh();
    }
  }

  private async delete(key: VirtualKey): Promise<void> {
    const { done } = await this.actions.run({
      confirm: {
        title: 'Deletar chave virtual',
        message: `Você realmente deseja excluir a chave ${key.name}`,
        destructive: true,
      },
      loading: 'Excluindo...',
      // Given as a function, so building these options does not yet send the deletion.
      request: () => this.virtualKeyService.delete(this.condo._id, key._id),
      timeout: 0,
      failure: 'Não foi possivel remover a chave, verifique sua conexão e tente novamente.',
    });
    if (done) {
      // Reached only when the deletion is done, so a failed or declined one leaves the key in the
      // list. No refresh is needed as after create and edit.
      this.keys.remove(key);
    }
  }
}
