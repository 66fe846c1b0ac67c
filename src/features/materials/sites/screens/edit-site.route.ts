import { editRouteOf } from '@data/loading/edit-route-of';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { MaterialSiteRoute } from '../material-site.route';

export class EditSiteRoute extends editRouteOf(MaterialSiteRoute) {
  override behaviours = [
    rollbackOnDeactivate(),
    // The form also edits the site's entry in the branch's books. The rollback drops a new entry, so the next visit loads it
    // again.
    rollbackOnDeactivate(() => this.site?.brokerVendor.value),
    { activate: () => this.site?.brokerVendor.retry() },
  ];

  private get site() {
    return this.enclosing(MaterialSiteRoute).modelTask.value;
  }
}
