/*
 * Shows a single camera, handed in by whoever opens the page: its name goes to the header and the
 * camera itself to the viewer that fills the content.
 */
import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Header } from '@app/components/header/header';
import { ViewCameraComponent } from '@app/components/view-camera/view-camera.component';
import { Camera } from '@app/models/camera';

/** What one camera sees now. */
@Component({
  selector: 'page-camera-detail',
  imports: [Header, IonContent, ViewCameraComponent],
  template: `
    <app-header [title]="camera()?.name ?? ''" />
    <ion-content><app-view-camera [camera]="camera()" /></ion-content>
  `,
})
export class CameraDetailPage {
  /**
   * Optional, so the header falls back to an empty title and the viewer gets undefined while no
   * camera is set.
   */
  readonly camera = input<Camera>();
}
