import { Directive, input } from '@angular/core';

/** Stands where a person has no picture. */
export const EMPTY_PICTURE = 'assets/img/empty-user-picture.png';

/** Shows a person's face as a round picture, as large as its `width` and `height`. */
@Directive({
  selector: 'img[face]',
  host: { style: 'border-radius: 50%; object-fit: cover', '[src]': 'face()?.thumbnail || face()?.url || emptyPicture()' },
})
export class FaceDirective {
  readonly face = input.required<{ thumbnail?: string; url?: string } | null | undefined>();
  readonly emptyPicture = input(EMPTY_PICTURE);
}
