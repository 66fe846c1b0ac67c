import { seed } from '../../engine/seed';

const CLASSIFICATIONS = [
  ['Semi End Dump', 'end_dump', 2, 46_000],
  ['Tri-Axle', 'tri_axle', 3, 40_000],
  ['Quad Axle', 'quad_axle', 4, 44_000],
  ['Live Bottom', 'live_bottom', 2, 48_000],
  ['Tandem', 'tandem', 2, 30_000],
  ['Lowboy', 'lowboy', 3, 100_000],
] as const;

export const trailerClassificationsSeed = seed('trailer-classifications', [], ({ db }) => {
  for (const [name, abbreviation, axles, capacity] of CLASSIFICATIONS) {
    db.add('trailer-classifications', {
      name,
      abbreviation,
      'rear-axle-count': axles,
      'capacity-lbs': capacity,
    });
  }
});
