import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class MaterialSiteSubscription extends record('material-site-subscription', {
  contactMethod: string,
  calculatedContactMethod: string({ readOnly: true }),
  materialSite: belongsTo('material-site'),
  user: belongsTo('user'),
}) {}
