import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { groupToMap } from '@lib/lists/group-by';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { Select } from '@ui/selects/select';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { type CostCodeSwapProps, CostCodeSwapState } from './cost-code-swap-state';
import { WorkGroup } from './work-group';

interface Props extends CostCodeSwapProps {
  costCodes: readonly RecordOf<'cost-code'>[];
  onClose: () => void;
}

/** Books some of a plan's work to another of its cost codes. */
export const CostCodeSwap = observer(function CostCodeSwap(props: Props) {
  const { source, costCodes, onClose } = props;
  const swap = useViewState(CostCodeSwapState, props);
  const { selectedKeys } = swap;

  const form = useForm({
    model: swap,
    successMessage: `The cost code was ${source ? 'swapped' : 'assigned'}.`,
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title={source ? 'Swap Cost Code' : 'Assign Cost Code'}
      description={
        source?.costCode
          ? `Replaces ${source.costCode.label} in the work that you choose.`
          : 'Books the work that you choose wholly to one cost code.'
      }
      size="lg"
      submitLabel={source ? 'Swap' : 'Assign'}
      submittingLabel="Saving"
      onClose={onClose}
    >
      <Select
        {...form.field('costCodeId', { label: 'New cost code' })}
        options={costCodes
          .filter(({ id }) => id !== source?.costCodeId)
          .map(({ id, label }) => ({ value: id, label }))}
      />

      <LoadedItems from={swap.work} empty={{ title: 'The plan has no work to book yet', isCompact: true }}>
        {(work) => (
          <div className="divide-y rounded-card border">
            {[...groupToMap(work, ({ group }) => group)].map(([title, members]) => (
              <WorkGroup
                key={title}
                {...{ title, costCodes, selectedKeys }}
                work={members}
                onSelectKeys={(keys) => (swap.selectedKeys = keys)}
              />
            ))}
          </div>
        )}
      </LoadedItems>

      {source && (
        <>
          <Checkbox
            {...form.field('isAllocatingAll', { label: 'Allocate 100% to the new cost code' })}
            hint="Otherwise it takes only the share that the old one had."
          />
          <Checkbox
            {...form.field('shouldRemoveCurrentCostCode', {
              label: 'Remove the old cost code from the plan',
            })}
            value={swap.isRemovingSource}
            isDisabled={!swap.canRemoveSource}
            hint={!swap.canRemoveSource && 'Choose everything that is booked to it first.'}
          />
        </>
      )}
    </FormDialog>
  );
});
