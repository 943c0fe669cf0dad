import { Directive, OnDestroy } from '@angular/core';
import { holdOrientation, releaseOrientation } from '@app/device/orientation';

/** For the `hostDirectives` of a page that doesn't turn with the phone. */
@Directive({ host: { '(ionViewWillEnter)': 'hold()' } })
export class HeldOrientation implements OnDestroy {
  protected hold(): void {
    void holdOrientation();
  }

  ngOnDestroy(): void {
    void releaseOrientation();
  }
}
