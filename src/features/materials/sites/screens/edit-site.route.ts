import { editRouteOf } from '@data/loading/edit-route-of';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { MaterialSiteRoute } from '../material-site.route';

export class EditSiteRoute extends editRouteOf(MaterialSiteRoute) {
  override behaviours = [
    rollbackOnDeactivate(),
    // The form also edits the branch's vendor for this site. A new vendor is dropped when the user leaves, so the next visit
    // loads it again.
    rollbackOnDeactivate(() => this.site?.brokerVendor.value),
    { activate: () => this.site?.brokerVendor.retry() },
  ];

  private get site() {
    return this.enclosing(MaterialSiteRoute).modelTask.value;
  }
}
