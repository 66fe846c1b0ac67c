import { Service } from '@core/services/service';
import type { Destination } from './destination';
import type { LinkTarget } from './link-target';
import { Router } from './router';
import type { RouteNode } from './tree/route-node';

export type Place = Pick<Destination, 'node' | 'params'>;

/** Whether a link should lead somewhere. The application provides one that knows the user's rights. */
export class Admission extends Service {
  admits(_place: Place): boolean {
    return true;
  }

  /** Whether a link would lead this user to a screen, as seen from `base`. */
  isOpen(target: LinkTarget, base?: RouteNode): boolean {
    const destination = this.use(Router).resolve(target, base);
    return !!destination?.node.hasScreen && this.admits(destination);
  }
}
