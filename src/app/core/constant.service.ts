import { Injectable } from '@angular/core';
import { API_V1_URL, API_V2_URL } from '../../settings';

/** Where the REST service answers. What belongs to a condo has its address from `condoUrl`. */
@Injectable({ providedIn: 'root' })
export class ConstantService {
  getEndpoint(): string {
    return API_V1_URL;
  }

  getV2Endpoint(): string {
    return API_V2_URL;
  }
}
