import type { Row } from '@demo/database/row';
import { crawlHints } from '@demo/engine/crawl-hints';
import { type Filter, resource } from '@demo/engine/resource';

const contains =
  (textOf: (company: Row) => string | undefined): Filter =>
  (company, { text }) =>
    (textOf(company) ?? '').toLowerCase().includes(text.toLowerCase());

const companyName = contains((company) => company.text('company-name'));

export const customerDirectory = resource('customers', {
  filters: {
    'company-name': companyName,
    'broker-customer-id': contains((customer) =>
      customer.one('broker-customer-vendor')?.text('external-accounting-broker-customer-id'),
    ),
  },
});

export const truckerDirectory = resource('truckers', {
  filters: {
    'company-name': companyName,
    'broker-vendor-id': contains((trucker) =>
      trucker.one('broker-trucker-vendor')?.text('external-accounting-broker-vendor-id'),
    ),
  },
});

export const newBrokerCustomers = resource('broker-customers', {
  onCreate(entry) {
    entry.one('partner')?.set({ 'broker-customer-vendor': entry });
  },
});

export const newBrokerVendors = resource('broker-vendors', {
  onCreate(entry) {
    const partner = entry.one('partner');
    if (partner?.is('truckers')) partner.set({ 'broker-trucker-vendor': entry });
  },
});

export const businessUnits = resource('business-units', { filters: { 'company-name': companyName } });

export const truckerReferrals = resource('trucker-referrals', {
  filters: { broker: 'trucker.broker' },
  required: ['user', 'trucker'],
});

export const directoryCrawlHints = crawlHints({
  types: { referral_id: 'trucker-referrals' },
  neverEmpty: ['truckers.show.insurance'],
  routes: {
    'certifications.show.file-attachments.show': { skip: "It forwards to the certification's page" },
  },
});
