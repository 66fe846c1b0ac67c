import type { Row } from '@demo/database/row';
import { type Filter, resource } from '@demo/engine/resource';
import { containsText } from '@lib/text/search';

const contains =
  (path: string, key: string): Filter =>
  (row, { text }) =>
    containsText((path ? row.one(path) : row)?.text(key), text);

/** A row counts as active unless its `is-active` is false. */
const isOn = (row: Row | undefined) => row?.has('is-active') !== true || row.get('is-active') !== false;
const isBrokerActive =
  (path: string): Filter =>
  (row, { isTrue }) =>
    isOn(row.one(path)) === isTrue;

export const searchedBranches = resource('brokers', {
  filters: { 'company-name': contains('', 'company-name') },
});

export const searchedCustomers = resource('customers', {
  filters: { 'is-broker-active': isBrokerActive('broker') },
});

export const searchedTruckers = resource('truckers', {
  filters: { 'is-broker-active': isBrokerActive('broker') },
});

export const searchedSuppliers = resource('material-suppliers', {
  filters: { 'is-broker-active': isBrokerActive('broker') },
});

export const searchedSites = resource('material-sites', {
  filters: {
    name: contains('', 'name'),
    'is-broker-active': isBrokerActive('material-supplier.broker'),
    'is-only-for-equipment-movement': (_site, { isTrue }) => !isTrue,
  },
});

export const searchedDriverDays = resource('trucker-shift-sets', {
  filters: {
    'driver-name': contains('driver', 'name'),
    'driver-day-on': 'start-on',
  },
});

const ofBranch =
  (agreementOf: (row: Row) => Row | undefined): Filter =>
  (row, { names }) => {
    const agreement = agreementOf(row);
    return names([...(agreement?.many('buyer') ?? []), ...(agreement?.many('seller') ?? [])]);
  };

export const jumpedToAgreements = resource('rate-agreements', {
  filters: { broker: ofBranch((agreement) => agreement) },
});

/** "RateAgreement@Customer|1": rates of an agreement with that party. */
const ratedParty =
  (party: 'buyer' | 'seller'): Filter =>
  (rate, { text }) =>
    rate.many(`rated.${party}`).some(({ reference }) => text === `RateAgreement@${reference}`);

export const jumpedToRates = resource('rates', {
  filters: {
    broker: ofBranch((rate) => rate.one('rated')),
    'name-like': contains('', 'name'),
    'rated-buyer': ratedParty('buyer'),
    'rated-seller': ratedParty('seller'),
  },
});

export const searchedMixDesigns = resource('material-mix-designs', {
  filters: {
    'mix-material-type-ids': (design, { list }) => {
      const components = [design.get('mix') ?? []].flat() as { material_type_id: unknown }[];
      return components.some(({ material_type_id: id }) => list.includes(String(id)));
    },
  },
});
