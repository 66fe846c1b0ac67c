/*
 * Sends the accepted equivalents of a trailer classification with their names, whether one id, a
 * list or nothing is stored.
 */
import { resource } from '@demo/engine/resource';

export const planTrailers = resource('job-production-plan-trailer-classifications', {
  required: ['job-production-plan', 'trailer-classification'],
  meta: {
    trailer_classification_equivalents: (accepted, { db }) =>
      [accepted.get('trailer-classification-equivalent-ids') ?? []]
        .flat()
        .map((id) => ({ id, name: db.get('trailer-classifications', Number(id)).text('name') })),
  },
});
