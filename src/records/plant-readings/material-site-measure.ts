import { hasMany, string, number } from '@core/store/fields';
import { record } from '@data/records/record';

/** A value that a plant measures, such as its mixing rate. */
export class MaterialSiteMeasure extends record('material-site-measure', {
  name: string,
  /** For example, "mixing_tons_per_hour" is the mixing rate. */
  slug: string,
  validReadingValueMin: number,
  validReadingValueMax: number,
  materialSiteReadings: hasMany('material-site-reading', { inverse: 'materialSiteMeasure' }),
}) {
  static readonly subTypes = [
    'material-site-mixing-ac-tons-per-hour',
    'material-site-mixing-agg-tons-per-hour',
    'material-site-mixing-temperature',
    'material-site-mixing-tons-per-hour',
  ] as const;
}

export class MaterialSiteMixingAcTonsPerHour extends record(
  'material-site-mixing-ac-tons-per-hour',
  {},
  { extends: MaterialSiteMeasure },
) {}

export class MaterialSiteMixingAggTonsPerHour extends record(
  'material-site-mixing-agg-tons-per-hour',
  {},
  { extends: MaterialSiteMeasure },
) {}

export class MaterialSiteMixingTemperature extends record(
  'material-site-mixing-temperature',
  {},
  { extends: MaterialSiteMeasure },
) {}

export class MaterialSiteMixingTonsPerHour extends record(
  'material-site-mixing-tons-per-hour',
  {},
  { extends: MaterialSiteMeasure },
) {}
