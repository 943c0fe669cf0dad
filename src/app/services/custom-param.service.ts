import { Injectable } from '@angular/core';
import { Observable, map, switchMap } from 'rxjs';
import { Draft } from '@app/core/draft';
import { againWhenOutdated } from '@app/core/outdated';
import { CustomParam, CustomParamType } from '@app/models/custom-param';
import { Query } from '@app/util/query';
import { CondoRecords } from './condo-records';

/** The lists of names that a condo keeps, one of each type. */
@Injectable({ providedIn: 'root' })
export class CustomParamService {
  private readonly params = new CondoRecords('custom-params', (param) => new CustomParam(param));
  readonly getCondoCustomParamById = this.params.get;
  readonly createCondoCustomParam = this.params.create;
  readonly updateCondoCustomParam = this.params.update;
  readonly deleteCondoCustomParam = this.params.remove;

  /** Yields null while the condo has no such list. */
  getCondoCustomParamByType(condoId: string, type: CustomParamType, query: Query = {}): Observable<CustomParam | null> {
    return this.params.all(condoId, { ...query, type }).pipe(map(([param = null]) => param));
  }

  getCondoCustomParamsByTypes(condoId: string, types: CustomParamType[]): Observable<CustomParam[]> {
    return this.params.all(condoId, { $or: types.map((type) => ({ type })) });
  }

  /** Changes a list as it is by now: a colleague may have changed it since it was shown. Yields its names. */
  changeValues(condoId: string, type: CustomParamType, change: (values: string[]) => string[]): Observable<string[]> {
    return this.getCondoCustomParamByType(condoId, type).pipe(
      switchMap((param) => {
        const values = change(param?.values ?? []);
        const written: Observable<unknown> = param
          ? this.params.set(condoId, param.id, { values }, param.updatedAt)
          : this.createCondoCustomParam(condoId, new Draft(() => ({ type, values })));
        return written.pipe(map(() => values));
      }),
      againWhenOutdated(),
    );
  }
}
