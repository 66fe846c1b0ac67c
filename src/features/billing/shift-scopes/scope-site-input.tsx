import { type WritableValues, assign } from '@core/reactive/assign';
import { roundTo } from '@lib/numbers/arithmetic';
import { toNumber } from '@lib/numbers/parse-number';
import { capitalize } from '@lib/text/casing';
import { metersToMiles } from '@lib/units/distance';
import type { ShiftScope } from '@records/shift-scopes/shift-scope';
import { AddressPicker } from '@ui/addresses/address-picker';
import { NO_ADDRESS, type PickedAddress } from '@ui/addresses/picked-address';
import { FormGrid } from '@ui/forms/form-section';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import type { CriterionProps } from './criterion-props';
import { SCOPE_CRITERIA } from './scope-criteria';

export type ScopeSite = 'startSite' | 'jobSite';

/** The values that put an address into a scope. The server works out its city, state and zone anew. */
export function siteValues(site: ScopeSite, picked: PickedAddress): WritableValues<ShiftScope> {
  const skipsGeocoding = picked.skipGeocoding ? 'true' : 'false';

  return {
    [`${site}Address`]: picked.address || null,
    [`${site}AddressLatitude`]: toNumber(picked.coordinates?.latitude),
    [`${site}AddressLongitude`]: toNumber(picked.coordinates?.longitude),
    [`${site}AddressPlaceId`]: picked.placeId,
    [`skip${capitalize(site)}AddressGeocoding`]: skipsGeocoding,
  };
}

/** An address, and how near to it a shift's site must lie. */
export const ScopeSiteInput = observer(function ScopeSiteInput(props: CriterionProps & { site: ScopeSite }) {
  const { form, scope, label, site } = props;

  const miles = (distance: `${ScopeSite}AddressProximity` | 'startSiteAddressNonProximity') => {
    const name = `${distance}Miles` as const;
    // The scope's own miles may be rounded. Then "7.2" would change to "7" while the user types, and "7.25" would become "75".
    const value = metersToMiles(scope[`${distance}Meters`]);

    return (
      <NumberInput
        {...form.fieldOf(scope, name, { label: SCOPE_CRITERIA[name].label })}
        suffix="mi"
        value={value && roundTo(value, 2)}
        onChange={(typed: number | null) => (scope[name] = typed)}
      />
    );
  };

  return (
    <div className="grid grid-cols-1 gap-4">
      <AddressPicker
        label={label}
        isDisabled={form.isSubmitting}
        value={{
          ...NO_ADDRESS,
          address: scope[`${site}Address`] ?? '',
          coordinates: scope[`${site}AddressCoordinates`],
          placeId: scope[`${site}AddressPlaceId`] ?? null,
          skipGeocoding:
            (site === 'startSite'
              ? scope.skipStartSiteAddressGeocoding
              : scope.skipJobSiteAddressGeocoding) === 'true',
        }}
        onResolve={form.waitFor}
        onChange={(picked) => assign(scope, siteValues(site, picked))}
      />
      <FormGrid>
        {miles(`${site}AddressProximity`)}
        {site === 'startSite' && miles('startSiteAddressNonProximity')}
      </FormGrid>
    </div>
  );
});
