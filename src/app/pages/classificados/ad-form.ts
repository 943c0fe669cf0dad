/*
 * Holds the state of an ad while it is written: the controls, the pictures beside them, and a
 * draft that reads both through values. For an existing ad the constructor fills in the controls
 * and pictures and then starts the draft from the stored values. Texts are kept as they are shown,
 * and values turns them back into amounts, digits and ids.
 */
import { signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { textControl } from '@app/components/form/text-control';
import { Draft } from '@app/core/draft';
import { Advertise, AdvertiseCategory, AdvertiseCondition, AdvertiseValues, valuesOf } from '@app/models/advertise';
import { idOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { User } from '@app/models/user';
import { digitsOf, formatPhoneToShow } from '@app/util/formatters';
import { amountIn, writeMoney } from '@app/util/money';

export const LONGEST_DESCRIPTION = 400;
/** The length of an amount with ten digits, as it is written. */
export const LONGEST_PRICE = 15;

/**
 * Required rejects an empty string, so a category that starts as '' keeps the form invalid until
 * one is chosen.
 */
const choice = <T extends string>(value: T) => new FormControl(value, { nonNullable: true, validators: Validators.required });

/** An ad as it is being written: a new one, or one that the service has. */
export class AdForm {
  readonly group = new FormGroup({
    public: new FormControl(true, { nonNullable: true }),
    title: textControl(Validators.required, Validators.minLength(3)),
    description: textControl(Validators.required, Validators.minLength(3), Validators.maxLength(LONGEST_DESCRIPTION)),
    state: choice<AdvertiseCondition>('NEW'),
    category: choice<AdvertiseCategory | ''>(''),
    price: textControl(Validators.maxLength(LONGEST_PRICE)),
    // Formatted, with ten or eleven digits.
    phone: textControl(Validators.required, Validators.minLength(14), Validators.maxLength(15)),
  });
  /**
   * Kept outside the group, so the validity of the group says nothing about pictures.
   */
  readonly pictures = signal<File[]>([]);
  /**
   * Takes a function, so the draft can ask for what the form holds at that moment.
   */
  readonly draft = new Draft(() => this.values());

  constructor(
    private readonly user: User,
    private readonly ad?: Advertise,
  ) {
    if (ad) {
      const { price, phone } = ad;
      // patchValue skips the keys of the ad that have no control. A price of zero or none is shown
      // as an empty text.
      this.group.patchValue({ ...ad, price: price ? writeMoney(price) : '', phone: formatPhoneToShow(phone ?? '') });
      this.pictures.set(ad.pictures);
      // The starting point is the stored ad, not the filled-in form, so a later change by somebody
      // else can be told from one made here.
      this.draft.start(valuesOf(ad));
    }
  }

  /**
   * Reads the form whether it is valid or not. An empty price becomes undefined, and a minus sign
   * is dropped: "R$ -3,00" gives 3. The category may still be '' despite the cast, so the validity
   * of the group has to be checked before sending.
   */
  values(): AdvertiseValues {
    const { price, phone, category, ...values } = this.group.getRawValue();
    return {
      ...values,
      category: category as AdvertiseCategory,
      price: price ? Math.abs(amountIn(price)) : undefined,
      phone: digitsOf(phone),
      residence: this.residence(),
      pictures: this.pictures().map(idOf),
    };
  }

  /** Who corrects the ad of others leaves it with their unit. */
  private residence(): string | undefined {
    const isOwn = !this.ad || idOf(this.ad.createdBy) === this.user._id;
    // A new ad, or one of the user's own, takes the first of their residences. Without one, it
    // keeps the unit the ad already has, which for a new ad is none.
    return (isOwn && this.user.getResidences()[0]?._id) || idOf(this.ad?.residence);
  }
}
