import type { RecordOf } from '@core/store/record-types';
import type { BaseModel } from '@data/records/base-model';
import type { Maybe } from '@lib/values/presence';
import { TYPING_PAUSE, uniqueness } from '../validators/uniqueness';

type Partner = RecordOf<'broker' | 'customer' | 'trucker' | 'material-site'>;
type Entry = BaseModel & { organizationId: Maybe<string>; partnerId: Maybe<string>; partner: Partner | null };
type BrokerVendorEntry = Entry & { externalAccountingBrokerVendorId: Maybe<string> };

/** The server also returns similar ids. So these rules fetch all matches, and look for the same id. */
const ALL_MATCHES = { include: 'partner', page: { limit: 1000 } };

const nameOf = (partner: Partner) => ('companyName' in partner ? partner.companyName : partner.name);

function sameIdIn(kind: 'Broker' | 'Customer', { organizationId }: Entry, id: Maybe<string>) {
  return {
    filter: {
      organization: organizationId && `${kind}|${organizationId}`,
      'external-identification-value': id,
    },
    debounce: TYPING_PAUSE,
    message: ({ partner }: Entry) =>
      `This vendor id is already assigned to ${(partner && nameOf(partner)) ?? 'another partner'}.`,
  };
}

export function brokerCustomerIdIsFree(entry: Entry, id: Maybe<string>) {
  return uniqueness(entry, { ...sameIdIn('Broker', entry, id), query: { include: 'partner' } });
}

export function customerVendorIdIsFree(entry: Entry & { externalAccountingCustomerVendorId: Maybe<string> }) {
  const id = entry.externalAccountingCustomerVendorId;

  return uniqueness(entry, {
    ...sameIdIn('Customer', entry, id),
    query: ALL_MATCHES,
    collides: (other) => other.externalAccountingCustomerVendorId === id && !other.partner?.isA('broker'),
  });
}

/** Warns if another active trucker or material site has this id. Users may save it all the same. */
export function brokerVendorIdIsFree(entry: BrokerVendorEntry, kind: 'trucker' | 'material-site') {
  const id = entry.externalAccountingBrokerVendorId;

  return uniqueness(entry, {
    ...sameIdIn('Broker', entry, id),
    query: ALL_MATCHES,
    isWarning: true,
    collides: ({ externalAccountingBrokerVendorId: otherId, partner }) =>
      otherId === id &&
      partner?.modelName === kind &&
      partner.isActive !== false &&
      !isSamePlant(partner, entry.partner),
  });
}

/** Whether both sites belong to one portable plant. They may have the same id. */
function isSamePlant(one: Partner, other: Partner | null): boolean {
  if (!one.isA('material-site') || !other?.isA('material-site')) return false;

  return one.parentId === other.id || other.parentId === one.id;
}
