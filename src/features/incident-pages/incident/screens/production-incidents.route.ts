import { Route } from '@core/router/route';
import type { Transition } from '@core/router/transition';

/** Forwards old addresses with `production-incidents` to the same page under `incidents`. */
export class ProductionIncidentsRoute extends Route {
  override beforeModel({ to }: Transition): void {
    const successor = to.name.replace('production-incidents', 'incidents').replace(/\.index$/, '');
    const incidentId = to.params.production_incident_id;

    if (this.router.tree.has(successor))
      this.replaceWith(successor, { params: incidentId ? { incident_id: incidentId } : {} });
  }
}
