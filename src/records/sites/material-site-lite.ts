import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class MaterialSiteLite extends record(
  'material-site-lite',
  { name: string, addressFormatted: string, materialSupplier: belongsTo('material-supplier') },
  { resource: 'material-site' },
) {}
