/*
 * Lists the cameras of the current condo and opens the one that is tapped. The constructor starts
 * the loading, the list frame follows the state of that load, and the rows come from its value. A
 * tap pushes the detail page with the camera already in hand.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { ListFrame } from '@app/components/list/list-frame';
import { RecordRow } from '@app/components/record-row/record-row';
import { injectCondo } from '@app/core/condo';
import { Loaded } from '@app/core/loaded';
import { Navigation } from '@app/core/navigation';
import { Camera } from '@app/models/camera';
import { CameraService } from '@app/services/camera.service';

/** The cameras of the condo that its people may watch. */
@Component({
  selector: 'page-camera',
  imports: [Group, Header, IonContent, ListFrame, RecordRow],
  template: `
    <app-header title="Câmeras" />
    <ion-content>
      <app-list
        errorText="Não foi possível obter os dados das câmeras..."
        emptyIcon="videocam-off-outline"
        emptyText="Não há câmeras cadastradas"
        [canPull]="false"
        [list]="cameras"
      >
        <app-group>
          @for (camera of cameras.value(); track camera._id) {
            <record-row icon="videocam-outline" [canOpen]="true" (open)="viewCamera(camera)">{{ camera.name }}</record-row>
          }
        </app-group>
      </app-list>
    </ion-content>
  `,
})
export class CamerasPage {
  private readonly cameraService = inject(CameraService);
  private readonly navigation = inject(Navigation);
  private readonly condo = injectCondo();

  /**
   * The request is a function, so it reads the service and the condo when a load runs and not when
   * the field is set.
   */
  protected readonly cameras = new Loaded(() => this.cameraService.get(this.condo._id), 15_000);

  constructor() {
    void this.cameras.load();
  }

  protected viewCamera(camera: Camera): void {
    // The key has to match the camera input of the detail page. The whole record goes along, not
    // its id.
    void this.navigation.push('CameraDetailPage', { camera });
  }
}
