import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { Dependent, PersonalField } from '@app/models/dependent';
import { Json } from '@app/models/entity';
import { Query } from '@app/util/query';
import { RegisterService } from './register-service';

@Injectable({ providedIn: 'root' })
export class DependentService extends RegisterService<Dependent> {
  protected readonly name = 'dependents';
  protected readonly build = (dependent: Json) => new Dependent(dependent);

  /** The clear value of a personal field; nothing where the service has none. */
  getDependentUnmaskedField(
    condoId: string,
    id: string,
    field: PersonalField,
    query: Query = { $select: field },
  ): Observable<{ data?: string }> {
    return this.http.reveal(condoUrl(condoId, this.name, id), field, query);
  }
}
