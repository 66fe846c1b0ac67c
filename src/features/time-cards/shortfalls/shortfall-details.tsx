import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { useViewState } from '@core/views/use-view-state';
import { Store } from '@data/store/store';
import { uniqBy } from '@lib/lists/uniq';
import { floatEqual } from '@lib/numbers/arithmetic';
import { formatCurrency } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { findDriverDay } from '@records/driver-days/find-driver-day';
import {
  hasShortfall,
  isPendingAllocation,
  type ShortfallGroup,
} from '@records/driver-days/shortfall-groups';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { CardRow } from '@ui/cards/card-row';
import { followUp } from '@ui/forms/follow-up';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DriverDayConstraint } from './driver-day-constraint';
import {
  amountOf,
  keyOf,
  ShortfallAllocationForm,
  shortfallGroupsOf,
  type ShortfallProps,
} from './shortfall-allocation-form';

/** Shows how much a driver's day lacks of its minimums on one side, as rows of a card. Load the day with `findDriverDay`. */
export const ShortfallDetails = observer(function ShortfallDetails(props: ShortfallProps) {
  return shortfallGroupsOf(props.driverDay, props.perspective)
    .filter(hasShortfall)
    .map((group) => <ShortfallRows key={keyOf(group)} {...props} group={group} />);
});

type GroupProps = ShortfallProps & { group: ShortfallGroup };

const ShortfallRows = observer(function ShortfallRows(props: GroupProps) {
  const { group, driverDay, perspective } = props;
  const { isManagerOfCustomer, isManagerMemberOfTrucker } = useService(SessionUser);
  const canManage = isManagerOfCustomer || isManagerMemberOfTrucker;
  /** Keeps the allocation with which the form was opened. If a colleague adds one meanwhile, this form must not overwrite it. */
  const [opened, setOpened] = useState<Pick<AllocationProps, 'allocation'>>();
  const amount = amountOf(group);
  const { value: allocation } = useComputedTask([group.shortfall_allocation_id, amount], function* ([id]) {
    if (!id) return undefined;

    return yield* driverDay.use(Store).find('driver-day-shortfall-allocation', String(id), {
      reload: true,
      // A save also sends the unit, so it must be known.
      include: 'service-type-unit-of-measure',
    });
  });
  const allocated = allocation?.quantity ?? amount;
  const reloadTask = useTask(() =>
    followUp(driverDay, () => findDriverDay(driverDay.app, String(driverDay.orderedShiftIds[0]))),
  );
  // Several shifts may have the same minimum. Show it once.
  const constraints = uniqBy(
    group.driver_day_time_card_constraint_details,
    ({ constrained_amount: amount, constraint_type: type }) => `${type} ${amount}`,
  );
  const reasons = [group.shortfall_not_allocatable_reasons]
    .flat()
    .filter((reason) => typeof reason === 'string');

  const actions = isPendingAllocation(group) ? (
    <Btn size="sm" isDisabled={reloadTask.isRunning} onClick={() => setOpened({ allocation: undefined })}>
      Allocate
    </Btn>
  ) : (
    allocation && (
      <>
        <Btn size="sm" isDisabled={reloadTask.isRunning} onClick={() => setOpened({ allocation })}>
          Change Shares
        </Btn>
        <DeleteBtn
          model={allocation}
          size="sm"
          label="Delete Allocation"
          afterDestroy={() => reloadTask.start()}
        />
      </>
    )
  );

  return (
    <>
      <CardRow
        label={perspective === 'customer' ? 'Customer shortfall' : 'Trucker shortfall'}
        actions={canManage && actions}
      >
        {joinPresent(
          [
            formatCurrency(allocated),
            group.is_shortfall_allocated ? 'Allocated' : 'Not allocated',
            ...reasons,
          ],
          ' · ',
        )}{' '}
        {!floatEqual(allocated, amount) && (
          <Badge tone="yellow">By the present hours {formatCurrency(amount)}</Badge>
        )}
      </CardRow>
      {constraints.map(({ id }) => id && <DriverDayConstraint key={id} constraintId={String(id)} />)}
      {opened && (
        <AllocationDialog
          {...props}
          {...opened}
          afterSave={() => reloadTask.start()}
          onClose={() => setOpened(undefined)}
        />
      )}
    </>
  );
});

type AllocationProps = GroupProps & {
  allocation: RecordOf<'driver-day-shortfall-allocation'> | undefined;
  afterSave: () => void;
  onClose: () => void;
};

const AllocationDialog = observer(function AllocationDialog({
  afterSave,
  onClose,
  ...props
}: AllocationProps) {
  const allocation = useViewState(ShortfallAllocationForm, props);
  const form = useForm({
    model: allocation,
    afterSubmit() {
      afterSave();
      onClose();
    },
  });

  return (
    <FormDialog
      form={form}
      title="Allocate Shortfall"
      description={`${formatCurrency(allocation.amount)} over the day's time cards`}
      {...(!props.allocation && { submitLabel: 'Allocate', submittingLabel: 'Allocating' })}
      onClose={onClose}
    >
      {allocation.shares.map(({ card, percent, quantity }) => (
        <NumberInput
          key={card.id}
          label={`Time card ${card.ticketNumber ?? `#${card.id}`}`}
          suffix="%"
          blankAsZero
          hint={formatCurrency(quantity)}
          value={percent}
          onChange={(value: number) => allocation.setPercent(card, value)}
        />
      ))}
    </FormDialog>
  );
});
