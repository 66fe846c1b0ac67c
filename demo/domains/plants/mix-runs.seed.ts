import { seed } from '@demo/engine/seed';
import { materialTypesSeed } from '../materials/material-types.seed';

const MEASURES = [
  ['Mixing AC Tons per Hour', 'mixing_ac_tons_per_hour', 0, 60],
  ['Mixing Tons per Hour', 'mixing_tons_per_hour', 0, 600],
  ['Mixing Aggregate Tons per Hour', 'mixing_agg_tons_per_hour', 0, 560],
  ['Mixing Temperature', 'mixing_temperature', 200, 400],
] as const;

const RUNS = [
  { mix: 'N50 Binder 19 mm', start: '05:10', end: '08:20', rate: 360 },
  { mix: 'N70 Surface 9.5 mm', start: '08:55', end: '11:40', rate: 350 },
  { mix: 'N50 Surface 9.5 mm', start: '12:25', end: '15:05', rate: 310 },
];

/** Adds the mixes that the demo supplier's first plant has made, yesterday and so far today. */
export const mixRunsSeed = seed('mix-runs', [materialTypesSeed], ({ db, calendar, random }) => {
  for (const [name, slug, min, max] of MEASURES)
    db.add('material-site-measures', {
      name,
      slug,
      'valid-reading-value-min': min,
      'valid-reading-value-max': max,
    });

  const readingTypes = new Map(
    RUNS.map(({ mix }, index) => [
      mix,
      db.add('material-site-reading-material-types', {
        'external-id': `MIX-${index + 1}`,
        'material-site': 1,
        'material-type': db.where('material-types', { name: mix })[0],
      }),
    ]),
  );

  for (const day of [-1, 0]) {
    for (const { mix, start, end, rate } of RUNS) {
      const startAt = calendar.at(day, start);
      if (startAt >= calendar.now) continue;

      const endAt = calendar.at(day, end);
      const lastReadingAt = endAt < calendar.now ? endAt : calendar.now;
      const tonsPerHour = rate + random.integer(-15, 15);

      db.add('material-site-mix-lots', {
        'material-site': 1,
        'material-site-reading-material-type': readingTypes.get(mix),
        'material-type': readingTypes.get(mix)?.one('material-type'),
        'time-zone-id': calendar.zone,
        'start-on': calendar.day(day),
        'start-at': startAt,
        'end-at': lastReadingAt,
        'reading-at-max': lastReadingAt,
        'tons-per-hour-avg': tonsPerHour,
        'ac-tons-per-hour-avg': tonsPerHour * 0.055,
        'agg-tons-per-hour-avg': tonsPerHour * 0.945,
        'temperature-avg': random.integer(298, 318),
        'ac-temperature-avg': random.integer(305, 320),
      });
    }
  }
});
