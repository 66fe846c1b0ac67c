import { seed } from '@demo/engine/seed';
import { peopleSeed } from '../people/people.seed';

/** Each branch's accounting numbers for its customers and truckers. */
export const tradingPartnersSeed = seed('trading-partners', [peopleSeed], ({ db }) => {
  for (const partner of db.all('customers')) {
    const entry = db.add('broker-customers', {
      organization: partner.one('broker'),
      partner,
      'external-accounting-broker-customer-id': `C-${1040 + Number(partner.id)}`,
    });
    partner.set({ 'broker-customer-vendor': entry });
  }

  for (const partner of db.all('truckers')) {
    const entry = db.add('broker-vendors', {
      organization: partner.one('broker'),
      partner,
      'external-accounting-broker-vendor-id': `V-${2210 + Number(partner.id)}`,
    });
    partner.set({ 'broker-trucker-vendor': entry });
  }

  for (const trucker of [1, 2]) {
    db.add('customer-vendors', {
      organization: 'Customer|1',
      partner: `Trucker|${trucker}`,
      'external-accounting-customer-vendor-id': `TC-${300 + trucker}`,
    });
  }
});
