import { trySave } from '@data/persistence/try-save';
import { formatDay } from '@lib/dates/format-in-zone';
import type { Coordinates } from '@platform/maps/geometry';
import { CoordinatesMap } from '@ui/addresses/coordinates-map';
import { Btn } from '@ui/buttons/btn';
import { Switch } from '@ui/inputs/switch';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { PlanNeed } from './equipment-movement-requirement-form';

type Way = 'Inbound' | 'Outbound';

/** Says how the plan wants its machine moved. Changes are saved at once, on the plan's requirement. */
export const ServedRequirement = observer(function ServedRequirement({ need }: { need: PlanNeed }) {
  const [focused, setFocused] = useState<Way | null>(null);
  const ways: Way[] = need.requiresOutboundMovement ? ['Inbound', 'Outbound'] : ['Inbound'];

  const pointOf = (way: Way) =>
    way === 'Inbound'
      ? { latitude: need.inboundLatitude, longitude: need.inboundLongitude }
      : { latitude: need.outboundLatitude, longitude: need.outboundLongitude };

  const place = (way: Way, { latitude, longitude }: Coordinates) =>
    trySave(need, {
      [`explicit${way}Latitude`]: String(latitude),
      [`explicit${way}Longitude`]: String(longitude),
    });

  return (
    <div className="grid grid-cols-1 gap-3 rounded-card bg-sunken p-3">
      <p className="text-xs wrap-break-word text-ink-muted">
        For <span className="font-medium text-ink">{need.jobProductionPlan?.formattedJobName}</span>,{' '}
        {need.timingEffective ?? formatDay(need.startOnEffective, 'MM/DD')}
      </p>

      {ways.map((way) => (
        <div key={way} className="flex flex-wrap items-center justify-between gap-2">
          <Switch
            label={`Requires an ${way.toLowerCase()} move`}
            value={need[`requires${way}Movement`]}
            onChange={(isOn) => trySave(need, { [`requires${way}Movement`]: isOn })}
          />
          <Btn
            size="sm"
            variant="ghost"
            aria-expanded={focused === way}
            onClick={() => setFocused(focused === way ? null : way)}
          >
            {way} Spot on Map
          </Btn>
        </div>
      ))}

      {focused && (
        <CoordinatesMap
          key={focused}
          label={`${focused} spot`}
          value={pointOf(focused)}
          onChange={(point) => place(focused, point)}
        />
      )}
    </div>
  );
});
