import { Service } from '@core/services/service';
import type { Destination } from './destination';

export type Place = Pick<Destination, 'node' | 'params'>;

/** Whether a link should lead somewhere. The application provides one that knows the user's rights. */
export class Admission extends Service {
  admits(_place: Place): boolean {
    return true;
  }
}
