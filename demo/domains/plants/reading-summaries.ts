import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { addMinutes } from '@lib/dates/instant';
import { roundTo } from '@lib/numbers/arithmetic';
import { lookUp } from '@lib/values/objects';

const MINUTES = { hour: 60, half_hour: 30, quarter_hour: 15, ten_minute: 10, five_minute: 5, minute: 1 };

const LOT_VALUES = {
  mixing_tons_per_hour: 'tons-per-hour-avg',
  mixing_ac_tons_per_hour: 'ac-tons-per-hour-avg',
  mixing_agg_tons_per_hour: 'agg-tons-per-hour-avg',
  mixing_temperature: 'temperature-avg',
};

/** Works the readings out from the plant's mix runs, because the demo does not store them. */
export const readingSummaries = resource('material-site-reading-summaries', {
  onCreate(summary) {
    const { db } = summary;
    const filters = (summary.get('filters') ?? {}) as Record<string, string>;
    const measure = db.find('material-site-measures', filters.material_site_measure ?? '');
    const timeAttr = summary.text('time-attr');
    const minutes = lookUp(MINUTES, timeAttr);
    const key = lookUp(LOT_VALUES, measure?.text('slug'));
    if (!measure || !minutes || !key) throw invalid('A summary needs a measure and an interval.');

    const types = filters.material_site_reading_material_type?.split(',');
    const lots = db
      .where('material-site-mix-lots', { 'material-site': filters.material_site })
      .filter((lot) => !types || types.includes(lot.one('material-site-reading-material-type')?.id ?? ''));

    const rows = [];
    let tons = 0;

    for (
      let at = new Date(filters.reading_at_min ?? '');
      at < new Date(filters.reading_at_max ?? '');
      at = addMinutes(at, minutes)
    ) {
      const value = meanOf(lots, key, at, minutes);
      tons += (value * minutes) / 60;
      rows.push({
        [timeAttr]: at.toISOString(),
        value_avg: roundTo(value, 2),
        cumulative_tons: roundTo(tons, 2),
      });
    }

    summary.set({
      'material-site-measure-name': measure.text('name'),
      'duration-seconds': minutes * 60,
      'table-rows': rows,
    });
  },
});

/** Returns the mean of a reading over some minutes. A pause counts as zero, except for a temperature. */
function meanOf(lots: readonly Row[], key: string, at: Date, minutes: number): number {
  const end = addMinutes(at, minutes);
  let [sum, share] = [0, 0];

  for (const lot of lots) {
    const from = Math.max(Number(at), Date.parse(lot.text('start-at')));
    const to = Math.min(Number(end), Date.parse(lot.text('reading-at-max')));
    const part = Math.max(0, to - from) / (Number(end) - Number(at));

    sum += lot.number(key) * part;
    share += part;
  }

  return key === 'temperature-avg' && share > 0 ? sum / share : sum;
}
