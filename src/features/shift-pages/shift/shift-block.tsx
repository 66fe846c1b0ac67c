import { planLink } from '@features/plans/navigation/plan-link';
import { SetbackBadge } from '@features/plans/status/setback-badge';
import { ShiftDriver } from '@features/shifts/details/shift-driver';
import { MaxTonsRow } from '@features/shifts/details/shift-settings';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { DispatchInstructionsEditor } from '@features/shifts/inline-editors/dispatch-instructions-editor';
import { MovedFrom } from '@features/shifts/moved/moved-from';
import { FlexibleLabel } from '@features/shifts/rows/flexible-label';
import { TrailerNumber } from '@features/shifts/rows/trailer-number';
import { formatJobName } from '@lib/labels/job-labels';
import { formatQuantity } from '@lib/numbers/format-quantity';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { useFormatRange } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';

interface Props extends ShiftProps {
  canEdit: boolean;
  /** Whether the page shows the driver and the truck in a card of their own. */
  hasAssignmentCard: boolean;
  reload: () => void;
}

/** Shows when a shift is, its driver and truck, and the expected loads. */
export const ShiftBlock = observer(function ShiftBlock({ shift, canEdit, hasAssignmentCard, reload }: Props) {
  const formatRange = useFormatRange();
  const { brokerShift: worked, jobScheduleShift: planned, jobProductionPlan: plan } = shift;
  const { expectedMaterialTransactionCount: loads, expectedMaterialTransactionTons: tons } = planned ?? {};

  return (
    <Card title="Shift">
      <CardRow label="Time">
        {formatRange(shift.startAt, shift.endAt, { timeZone: zoneOf(shift) })}{' '}
        {!shift.cancelledAt && !worked?.hasTimeCards && <SetbackBadge plan={plan} />}{' '}
        {planned?.isFlexible && <FlexibleLabel />} {planned?.isManaged === false && <Badge>Unmanaged</Badge>}{' '}
        {shift.isBrokerShift && !shift.hasEnded && <MovedFrom shift={shift} />}
      </CardRow>
      {shift.isBrokerShift ? (
        <CardRow label="Customer">{shift.customer?.companyName}</CardRow>
      ) : (
        <>
          <CardRow label="Plan">
            {plan && <TextLink {...planLink(plan)}>{formatJobName(plan)}</TextLink>}
          </CardRow>
          <CardRow label="Trucker" valueIfBlank="No trucker yet">
            {worked?.trucker?.companyName}
          </CardRow>
        </>
      )}
      {worked && !hasAssignmentCard && (
        <CardRow label="Driver">
          <ShiftDriver shift={worked} />
        </CardRow>
      )}
      <CardRow label="Truck">
        <span className="flex flex-wrap gap-x-3 wrap-anywhere">
          {shift.requestedTrailerClassification?.name ?? 'Any class'}
          {!hasAssignmentCard && (
            <TrailerNumber trailer={worked?.trailer?.number} tractor={worked?.tractor?.number} />
          )}
        </span>
      </CardRow>
      <CardRow label="Expected">
        {joinPresent(
          [loads ? countOf(loads, 'load') : null, tons ? `${formatQuantity(tons)} tons` : null],
          ' · ',
        )}
      </CardRow>
      {canEdit && worked && <MaxTonsRow shift={worked} afterSave={reload} />}
      {shift.job?.dispatchInstructions && (
        <CardRow label="Instructions for the job">
          <span className="whitespace-pre-line">{shift.job.dispatchInstructions}</span>
        </CardRow>
      )}
      {planned && (canEdit || planned.dispatchInstructions) && (
        <CardRow label="Instructions">
          {canEdit ? <DispatchInstructionsEditor shift={planned} /> : planned.dispatchInstructions}
        </CardRow>
      )}
    </Card>
  );
});
