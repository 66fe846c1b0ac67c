import { resource } from '@demo/engine/resource';

export const rateAgreementCopiers = resource('rate-agreement-copiers', {
  required: ['rate-agreement-template', 'target-organization'],

  onCreate(copier, { db, calendar }) {
    const target = copier.one('target-organization');

    for (const template of copier.many('rate-agreement-template')) {
      const rated = db.add('rate-agreements', {
        name: template.get('name'),
        status: 'active',
        ...(target?.is('truckers')
          ? { buyer: template.one('buyer'), seller: target }
          : { buyer: target, seller: template.one('seller') }),
      });

      for (const rate of template.many('rates')) {
        db.add('rates', {
          rated,
          status: rate.get('status'),
          'service-type-unit-of-measure': rate.one('service-type-unit-of-measure'),
          'price-per-unit': rate.get('price-per-unit'),
        });
      }
    }

    copier.set({ 'processed-at': calendar.now });
  },
});
