import { FormArray, FormControl, FormGroup, Validators } from '@angular/forms';
import { textControl } from '@app/components/form/text-control';
import type { CondoRatingLocal } from '@app/models/condo-rating';
import type { Residence } from '@app/models/residence';
import { requiredText } from '@app/util/form-validators';

/** From here on, a mark speaks for itself. */
const GOOD = 4;

const markFor = (item: string) =>
  new FormGroup({
    item: new FormControl(item, { nonNullable: true }),
    rating: new FormControl<number | null>(null, Validators.required),
  });

/** The marks for the items of a place, and what is said to them: whoever isn't content says why. */
export class RatingForm {
  readonly group;

  constructor({ items }: CondoRatingLocal, residence: Residence | undefined) {
    const ratings = new FormArray(items.map(markFor));
    const description = textControl(Validators.required);
    this.group = new FormGroup({ ratings, description, residence: new FormControl(residence) });
    ratings.valueChanges.subscribe(() => {
      description.setValidators(this.finalRating() < GOOD ? [requiredText, Validators.minLength(3)] : null);
      description.updateValueAndValidity();
    });
  }

  /** The mean of all marks; one that is still missing counts as none. */
  finalRating(): number {
    const { value: marks } = this.group.controls.ratings;
    return marks.reduce((sum, { rating }) => sum + (rating ?? 0), 0) / marks.length;
  }

  /** A rating by somebody without a unit names none. */
  body() {
    const { residence, ...rating } = this.group.getRawValue();
    return { ...rating, ...(residence && { residence }) };
  }
}
