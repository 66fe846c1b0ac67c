import { TruckerPicker } from '@features/record-controls/pickers/organization-pickers';
import { DriverPicker } from '@features/record-controls/pickers/people-pickers';
import { TrailerPicker } from '@features/record-controls/pickers/trailer-picker';
import { canWork } from '@lib/hauling/who-can-work';
import type { FormController } from '@ui/forms/form-controller';
import { Checkbox } from '@ui/inputs/checkbox';
import { observer } from 'mobx-react-lite';

export interface AssignmentValues {
  truckerId: string | null;
  driverId: string | null;
  trailerId: string | null;
  /** If undefined, the form follows `isDraftByDefault` until the user chooses. */
  isDraft: boolean | undefined;
}

export const NO_ASSIGNMENT: Omit<AssignmentValues, 'isDraft'> = {
  truckerId: null,
  driverId: null,
  trailerId: null,
};

interface Props {
  form: Pick<FormController<object>, 'fieldOf'>;
  values: AssignmentValues;
  branchId: string;
  isDraftByDefault?: boolean;
}

/** The fields for a trucker, and optionally for the driver and the trailer. Without a driver, the trucker chooses both. */
export const AssignmentFields = observer(function AssignmentFields({
  form,
  values,
  branchId,
  isDraftByDefault,
}: Props) {
  const trucker = form.fieldOf(values, 'truckerId', { label: 'Trucker' });

  return (
    <>
      <TruckerPicker
        {...trucker}
        branchId={branchId}
        only={canWork}
        searchesServer
        isClearable
        onChange={(id) => {
          if (id !== values.truckerId) values.driverId = values.trailerId = null;
          trucker.onChange(id);
        }}
      />
      {values.truckerId && (
        <DriverPicker
          {...form.fieldOf(values, 'driverId', { label: 'Driver' })}
          truckerId={values.truckerId}
          only={canWork}
          isClearable
        />
      )}
      {values.truckerId && values.driverId && (
        <>
          <TrailerPicker
            {...form.fieldOf(values, 'trailerId', { label: 'Trailer' })}
            truckerId={values.truckerId}
            driverId={values.driverId}
            only={canWork}
            isClearable
          />
          <Checkbox
            {...form.fieldOf(values, 'isDraft', { label: 'As a draft' })}
            value={values.isDraft ?? isDraftByDefault}
            hint="The driver is not told until you confirm it."
          />
        </>
      )}
    </>
  );
});
