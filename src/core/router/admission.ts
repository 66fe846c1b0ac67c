import { Service } from '@core/services/service';
import type { Destination } from './destination';
import type { LinkTarget } from './link-target';
import { Router } from './router';
import type { RouteNode } from './tree/route-node';

export type Place = Pick<Destination, 'node' | 'params'>;

/** Decides whether a user may open a screen. The application provides a version that knows the user's rights. */
export class Admission extends Service {
  admits(_place: Place): boolean {
    return true;
  }

  /** Returns whether the user may open the target's screen. The search for a `~` name begins at `base`. */
  isOpen(target: LinkTarget, base?: RouteNode): boolean {
    const destination = this.use(Router).resolve(target, base);
    return !!destination?.node.hasScreen && this.admits(destination);
  }
}
