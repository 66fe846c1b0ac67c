import { resource } from '@demo/engine/resource';

const withAccountingId = (type: string) =>
  resource(`${type}s`, { filters: { 'external-identification-value': `external-accounting-${type}-id` } });

export const tradingPartners = ['broker-customer', 'broker-vendor', 'customer-vendor'].map(withAccountingId);
