/*
 * Turns a filter into the query for a paged list of ads. The filter signal is the shared state:
 * buildQuery reads it for the conditions, and the request reads it through isPublic to choose
 * between the ads of the condo and those of all condos. Setting the signal loads nothing by
 * itself; applyFilter sets it and then loads, and resetFilter goes through applyFilter. The pages
 * and the list come from the Feed base class.
 */
import { computed, inject, signal } from '@angular/core';
import { SessionService } from '@app/core/session.service';
import { Advertise, AdvertiseCategory, AdvertiseCondition } from '@app/models/advertise';
import { ClassificadoService } from '@app/services/classificado.service';
import { Feed } from '@app/services/feed';
import { ignoreAccentsQuery } from '@app/util/name-search';
import { containing, Query } from '@app/util/query';
import { FILE, NAME, UNIT } from '@app/util/selections';

/** What the list of ads is asked for. Empty texts stand for "all". */
export interface AdFilter {
  /** Looked for in titles and descriptions. */
  term: string;
  category: AdvertiseCategory | '';
  $sort: '-createdAt' | 'price' | '-price';
  /** The ads of the condo, of the person, or the public ones of all condos. */
  adType: 'MY_CONDO_ADS' | 'MY_ADS' | 'PUBLIC_ADS';
  /** Looked for among public ads alone. */
  city: string;
  state: AdvertiseCondition | '';
}

/**
 * Shared as the starting value of the signal and of the filter form, so it is spread into new
 * objects and not changed in place.
 */
export const NO_FILTER: AdFilter = { term: '', category: '', $sort: '-createdAt', adType: 'MY_CONDO_ADS', city: '', state: '' };

/**
 * Gives a list of one condition, or an empty list for an empty text, so that callers can spread it
 * into $and. Several fields are joined by $or: "x" in title and description passes when either
 * contains it.
 */
const matching = (text: string, ...fields: string[]): Query[] =>
  text ? [{ $or: fields.map((field) => ({ [field]: containing(text, ignoreAccentsQuery) })) }] : [];

/** The ads that pass the filter. */
export class AdFeed extends Feed<Advertise> {
  private readonly user = inject(SessionService).user!;
  readonly filter = signal(NO_FILTER);
  readonly isPublic = computed(() => this.filter().adType === 'PUBLIC_ADS');

  constructor() {
    const ads = inject(ClassificadoService);
    // Nothing may touch this before super returns. The arrow function reads isPublic when a
    // request is made, by which time the fields are set.
    super(10, 'ADS-CHANGED', (condoId, query) => (this.isPublic() ? ads.getAllAdvertises(query) : ads.getCondoAdvertises(condoId, query)));
  }

  protected buildQuery(): Query {
    const { term, category, $sort, adType, city, state } = this.filter();
    const ofCategory = category ? [{ category }] : [];
    const inCondition = state ? [{ state }] : [];
    const withTerm = matching(term, 'title', 'description');
    // The city counts in this branch alone. A city left over from an earlier search therefore does
    // no harm among the ads of the condo.
    if (adType === 'PUBLIC_ADS') {
      return { $and: [...ofCategory, ...withTerm, ...matching(city, 'city'), ...inCondition], $sort };
    }
    // The ads of the condo also ask for pictures, author and unit to be filled in. One's own are
    // the same request with the author as a further condition.
    return {
      $populate: [{ path: 'pictures', select: FILE }, { path: 'createdBy', select: NAME }, UNIT],
      $and: [...(adType === 'MY_ADS' ? [{ createdBy: this.user._id }] : []), ...ofCategory, ...inCondition, ...withTerm],
      $sort,
    };
  }

  /**
   * Keeps the scope, so somebody who looks at their own ads stays among them: MY_ADS with category
   * PET becomes MY_ADS with no category.
   */
  override liftFilter(): void {
    this.filter.update(({ adType }) => ({ ...NO_FILTER, adType }));
  }

  /**
   * Without an argument it loads again with the current filter. The signal is set first, since the
   * query is built from it.
   */
  applyFilter(filter = this.filter()): Promise<void> {
    this.filter.set(filter);
    return this.list.load();
  }

  resetFilter(adType = this.filter().adType): Promise<void> {
    return this.applyFilter({ ...NO_FILTER, adType });
  }
}
