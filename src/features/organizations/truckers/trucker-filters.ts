import { NAMED_COLORS } from '@lib/colors/named-colors';
import { capitalize } from '@lib/text/casing';
import { lookUp } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { filters, lowerCased } from '@ui/filters/filters';

const ACTIVE_STATES: Record<string, boolean> = { active: true, inactive: false };

export const BRANCH_TRUCKER_FILTERS = {
  q: filters.search({ label: 'Company name', toServer: lowerCased }),
  showActive: filters.choice({
    label: 'Status',
    as: 'showActive',
    default: 'active',
    options: Object.keys(ACTIVE_STATES),
    sentAs: 'isActive',
    toServer: (state) => lookUp(ACTIVE_STATES, state),
  }),
  showUnmanaged: filters.choice({
    label: 'Managed',
    as: 'showUnmanaged',
    default: 'false',
    allValue: 'true',
    options: [{ value: 'false', label: 'Managed only' }],
    sentAs: false,
    isBarOnly: true,
  }),
  colorHex: filters.choice({
    label: 'Color',
    as: 'colorHex',
    options: NAMED_COLORS.filter(({ isArchived }) => !isArchived).map(({ value, label }) => ({
      value,
      label: capitalize(label),
    })),
    sentAs: false,
    isBarOnly: true,
  }),
  brokerVendorId: filters.text({
    label: 'Vendor ID',
    as: 'brokerVendorId',
    toServer: lowerCased,
    isBarOnly: true,
  }),
};

/** Returns true if the trucker passes the two filters that the server does not have. */
export function isTruckerShown(
  trucker: { colorHex: Maybe<string>; isManaged: Maybe<boolean> },
  { colorHex, showUnmanaged }: { colorHex: string; showUnmanaged: string },
): boolean {
  const hasColor = ['', 'all', trucker.colorHex].includes(colorHex);
  const hasStanding =
    showUnmanaged === 'false' ? Boolean(trucker.isManaged) : ['', 'true'].includes(showUnmanaged);

  return hasColor && hasStanding;
}
