import { Directive, input, linkedSignal } from '@angular/core';

/** Stands where a person has no picture. */
export const EMPTY_PICTURE = 'assets/img/empty-user-picture.png';

/** Shows a person's face as a round picture, as large as its `width` and `height`. */
@Directive({
  selector: 'img[face]',
  host: { style: 'border-radius: 50%; object-fit: cover', '[src]': 'address() || emptyPicture()', '(error)': "address.set('')" },
})
export class FaceDirective {
  readonly face = input.required<{ thumbnail?: string; url?: string } | null | undefined>();
  readonly emptyPicture = input(EMPTY_PICTURE);

  /** The address of the picture. It is empty once the picture has failed to load. */
  protected readonly address = linkedSignal(() => this.face()?.thumbnail || this.face()?.url || '');
}
