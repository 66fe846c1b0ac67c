import { useService } from '@core/services/use-service';
import type { Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { readAddress, writeAddress } from '@ui/addresses/address-field';
import { AddressPicker } from '@ui/addresses/address-picker';
import { Btn } from '@ui/buttons/btn';
import type { FormController } from '@ui/forms/form-controller';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

type Parked = { parkingAddress: Maybe<string> };

interface Props {
  vehicle: Parked;
  /** The other rows of the form. The user can copy this address to all of them. */
  others?: readonly Parked[];
  form: Pick<FormController<object>, 'waitFor' | 'isSubmitting'>;
}

/** Edits where a vehicle is parked. In a form with several rows it starts folded, because each field draws a map. */
export const ParkingAddressField = observer(function ParkingAddressField({ vehicle, others, form }: Props) {
  const { trucker } = useService(NavHierarchy);
  const [isOpen, setIsOpen] = useState(!others);
  const address = readAddress(vehicle, 'parkingAddress');

  if (!isOpen)
    return (
      <Btn
        variant="ghost"
        size="sm"
        icon="map-marker"
        className="max-w-full justify-self-start"
        onClick={() => setIsOpen(true)}
      >
        <span className="truncate">{vehicle.parkingAddress || 'Set a parking address'}</span>
      </Btn>
    );

  return (
    <div className="grid grid-cols-1 gap-1.5">
      <AddressPicker
        label="Parking address"
        isDisabled={form.isSubmitting}
        value={address}
        onResolve={form.waitFor}
        onChange={(picked) => writeAddress(vehicle, 'parkingAddress', picked)}
      />

      <div className="flex flex-wrap gap-2">
        {trucker?.companyAddress && (
          <Btn
            variant="ghost"
            size="sm"
            icon="trucker"
            onClick={() => writeAddress(vehicle, 'parkingAddress', readAddress(trucker, 'companyAddress'))}
          >
            Use the trucker's address
          </Btn>
        )}
        {others && others.length > 1 && (
          <Btn
            variant="ghost"
            size="sm"
            icon="copy"
            onClick={() => others.forEach((other) => writeAddress(other, 'parkingAddress', address))}
          >
            Use for all rows
          </Btn>
        )}
      </div>
    </div>
  );
});
