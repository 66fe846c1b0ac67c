import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Says which of our materials a plant means by a name in its readings. */
export class MaterialSiteReadingMaterialType extends record('material-site-reading-material-type', {
  externalId: string,
  materialSite: belongsTo('material-site'),
  materialType: belongsTo('material-type'),
}) {}
