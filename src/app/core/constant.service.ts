import { Injectable } from '@angular/core';
import { API_V1_URL, API_V2_URL } from '../../settings';

@Injectable({ providedIn: 'root' })
export class ConstantService {
  getEndpoint(): string {
    return API_V1_URL;
  }

  getV2Endpoint(): string {
    return API_V2_URL;
  }
}
