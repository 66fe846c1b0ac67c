import { seed } from '@demo/engine/seed';
import { materialTypesSeed } from './material-types.seed';

const POUNDS_PER_TON_BY_COURSE = {
  Surface: { 'CA-7 Clean Stone': 900, 'FA-2 Sand': 690, Millings: 300, 'PG 64-22': 110 },
  Binder: { 'CA-7 Clean Stone': 1060, 'FA-2 Sand': 350, Millings: 500, 'PG 64-22': 90 },
};

export const mixDesignsSeed = seed('mix-designs', [materialTypesSeed], ({ db, calendar }) => {
  const named = (name: string) => db.where('material-types', { name })[0];

  for (const [course, recipe] of Object.entries(POUNDS_PER_TON_BY_COURSE)) {
    for (const type of named(course)?.many('material-sub-types') ?? []) {
      db.add('material-mix-designs', {
        description: `${type.text('external-material-type-id')} season design`,
        'material-type': type,
        'material-site-ids': type.many('supply-material-sites').map((site) => Number(site.id)),
        'start-at': calendar.at(-120),
        mix: Object.entries(recipe).map(([name, quantity]) => ({
          material_type_id: named(name)?.id,
          quantity,
        })),
      });
    }
  }
});
