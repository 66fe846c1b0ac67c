import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** The identifier under which a plant's readings name a material, and the material type that it stands for. */
export class MaterialSiteReadingMaterialType extends record('material-site-reading-material-type', {
  externalId: string,
  materialSite: belongsTo('material-site'),
  materialType: belongsTo('material-type'),
}) {}
