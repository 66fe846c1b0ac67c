import type { Row, Values } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

const NARROWING = ['material-types', 'trailer-classifications'];

/** Creates a row with the source's attributes and the named relationships. */
function copyOf(type: string, source: Row, links: readonly string[], values: Values): Row {
  const attributes = [...source.schema.attributes.keys()].filter(
    (key) => source.stored[key] !== undefined && !['created-at', 'updated-at'].includes(key),
  );
  const kept = [
    ...attributes.map((key) => [key, source.get(key)]),
    ...links.map((key) => [key, source.many(key)]),
  ];

  return source.db.add(type, { ...Object.fromEntries(kept), ...values });
}

function scopeFor(agreement: Row, owner: Row): Row | undefined {
  const scope = owner.one('shift-scope');
  const idsOf = (side: string) => agreement.many(side).map(({ id }) => Number(id));

  return (
    scope &&
    copyOf('shift-scopes', scope, [], {
      organization: agreement.one('buyer'),
      'buyer-ids': idsOf('buyer'),
      'seller-ids': idsOf('seller'),
    })
  );
}

export const rateAgreementCopiers = resource('rate-agreement-copiers', {
  required: ['rate-agreement-template', 'target-organization'],

  onCreate(copier, { db, calendar }) {
    const target = copier.one('target-organization');

    for (const template of copier.many('rate-agreement-template')) {
      const agreement = db.add('rate-agreements', {
        name: template.get('name'),
        status: 'active',
        ...(target?.is('truckers')
          ? { buyer: template.one('buyer'), seller: target }
          : { buyer: target, seller: template.one('seller') }),
      });

      for (const source of template.many('rates')) {
        const rate = copyOf('rates', source, [...NARROWING, 'service-type-unit-of-measure'], {
          rated: agreement,
          'shift-scope': scopeFor(agreement, source),
        });

        for (const adjustment of source.many('adjustments')) {
          copyOf('rate-adjustments', adjustment, ['cost-index'], { rate });
        }
      }

      for (const source of template.many('shift-set-time-card-constraints')) {
        copyOf('shift-set-time-card-constraints', source, [...NARROWING, 'service-type-unit-of-measures'], {
          constrained: agreement,
          'shift-scope': scopeFor(agreement, source),
        });
      }
    }

    copier.set({ 'processed-at': calendar.now });
  },
});
