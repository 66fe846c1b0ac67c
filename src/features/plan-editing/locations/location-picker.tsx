import { useService } from '@core/services/use-service';
import type { Plan } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import type { Maybe } from '@lib/values/presence';
import type { InputProps } from '@ui/inputs/input-props';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { LocationDialog } from './location-dialog';

interface Props extends InputProps<string, string | null> {
  plan: Plan;
  segmentId: Maybe<string>;
}

/** Chooses where a segment's trucks start. A location belongs to one segment, so this leaves out the locations of other segments. */
export const LocationPicker = observer(function LocationPicker({ plan, segmentId, ...field }: Props) {
  const locations = useService(PlanParts).locations(plan.id);
  const [newName, setNewName] = useState<string | null>(null);

  return (
    <>
      <RecordPicker
        {...field}
        isClearable
        blankLabel="The job site"
        model="job-production-plan-location"
        from={locations}
        only={(location) => !location.hasSegment || location.segmentId === segmentId}
        labelOf="name"
        descriptionOf="address"
        onCreate={setNewName}
      />

      {newName !== null && (
        <LocationDialog
          plan={plan}
          name={newName}
          afterSave={({ id }) => field.onChange(id)}
          onClose={() => setNewName(null)}
        />
      )}
    </>
  );
});
