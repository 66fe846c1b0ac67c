import { belongsTo, hasMany, dateTime, list } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Numeric } from '@lib/numbers/parse-number';

/** Saving one asks the server which mix designs apply to a material, at certain sites and at a certain time. */
export class MaterialMixDesignMatch extends record(
  'material-mix-design-match',
  {
    asOf: dateTime,
    materialType: belongsTo('material-type'),
    materialSites: hasMany('material-site'),

    materialMixDesigns: hasMany('material-mix-design', { readOnly: true }),
    materialMixDesignsDetails: list<{ id: Numeric; precedence: number }>({ readOnly: true }),
  },
  { isInquiry: true },
) {
  get materialSiteIds(): readonly string[] {
    return this.idsOf('materialSites');
  }

  set materialSiteIds(ids: readonly string[]) {
    this.setIdsOf('materialSites', ids);
  }
}
