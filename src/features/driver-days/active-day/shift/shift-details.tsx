import { useService } from '@core/services/use-service';
import { formatQuantity } from '@lib/numbers/format-quantity';
import { ordinal } from '@lib/numbers/number-texts';
import { formatPhoneNumber } from '@lib/text/format-phone-number';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import type { Flash } from '@platform/flash/flash';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useFormatDateTime, useFormatRange } from '@platform/time/use-format-date-time';
import { asNamed } from '@platform/translation/translated';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { StyledFlash } from '@ui/flash/styled-flash';
import { OutsideLink } from '@ui/navigation/outside-link';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { JobSiteTimeForm } from '../dialogs';
import type { DayShift } from '../records/active-driver-day';

export const ShiftDetails = observer(function ShiftDetails({ shift }: { shift: DayShift }) {
  const formatDateTime = useFormatDateTime();
  const formatRange = useFormatRange();
  const time = (at: Maybe<Date>) => formatDateTime(at, 'LT', { timeZone: zoneOf(shift) });
  const tons = (amount: Maybe<number>) => (amount ? `${formatQuantity(amount)} tons` : null);

  const { job, customer, readyToWorkServiceEvent: checkIn, timeCardPreApproval: approval } = shift;
  const dispatchNumber = customer?.dispatchPhoneNumber || shift.truckerShiftSet?.trucker?.phoneNumber;
  const jobNumber = shift.jobProductionPlan?.jobNumber;
  const loads = shift.jobScheduleShift?.expectedMaterialTransactionCount;
  const position = shift.positionInPlannedLoadout;

  const rows: [label: string, value: ReactNode][] = [
    ['Job number', jobNumber && <CopyText key="number" label="Job number" text={jobNumber} />],
    ['Material', joinPresent(job?.materialTypes.map(({ displayName }) => displayName) ?? [], ', ')],
    [
      'Expected',
      joinPresent(
        [
          loads ? countOf(loads, 'load') : null,
          tons(shift.jobScheduleShift?.expectedMaterialTransactionTons),
        ],
        ' · ',
      ),
    ],
    ['Most for one load', tons(shift.materialTransactionTonsMax)],
    ['Place in line', position && ordinal(position)],
    ['Trucker', shift.acceptedTrucker?.companyName],
    ['Tractor', asNamed(shift.tractor?.number)],
    ['Trailer', asNamed(shift.trailer?.number)],
    ['Estimated arrival', time(shift.expectedTimeOfArrival?.expectedAt)],
    [
      'Checked in',
      checkIn &&
        joinPresent([time(checkIn.occurredAt), checkIn.isAutomaticallyCheckedIn && 'automatically'], ', '),
    ],
    [
      'Pre-approved',
      approval && (
        <Facts
          key="approval"
          of={[
            formatRange(approval.explicitStartAt, approval.explicitEndAt, { timeZone: zoneOf(shift) }),
            approval.createdBy?.name,
            approval.note,
          ]}
        />
      ),
    ],
  ];

  return (
    <>
      {rows.map(
        ([label, value]) =>
          Boolean(value) && (
            <CardRow key={label} label={label}>
              {value}
            </CardRow>
          ),
      )}
      {job?.foremen.map(({ name, mobile_number: number }) => (
        <CardRow key={name} label="Foreman">
          {name} {number && <OutsideLink href={`tel:${number}`}>{formatPhoneNumber(number)}</OutsideLink>}
        </CardRow>
      ))}
      {dispatchNumber && (
        <CardRow label="Dispatch">
          <OutsideLink href={`tel:${dispatchNumber}`}>{formatPhoneNumber(dispatchNumber)}</OutsideLink>
        </CardRow>
      )}
      <JobSiteTimes shift={shift} />
    </>
  );
});

/** Lets the driver record when the truck was at the job site. Dispatch uses this when it settles the hours. */
const JobSiteTimes = observer(function JobSiteTimes({ shift }: { shift: DayShift }) {
  const flashMessages = useService(FlashMessages);
  const [isAdding, setIsAdding] = useState(false);
  const { startAt, sellerOperationsContactId: driverId } = shift;
  const planId = shift.job?.jobProductionPlanId;
  if (!planId || !driverId || shift.isEquipmentMovementTripShift) return null;

  return (
    <CardBody>
      <Btn icon="clock" onClick={() => setIsAdding(true)}>
        Add Job Site Time
      </Btn>
      {isAdding && (
        <JobSiteTimeForm
          planId={planId}
          userId={driverId}
          defaultStartAt={startAt ?? undefined}
          timeZoneId={zoneOf(shift)}
          afterSave={() => flashMessages.success('Your time at the job site was saved.')}
          onClose={() => setIsAdding(false)}
        />
      )}
    </CardBody>
  );
});

/** Shows a text in large type in a notice, so that the driver can copy it or show it at the scale. */
function CopyText({ label, text }: { label: string; text: string }) {
  const flashMessages = useService(FlashMessages);

  return (
    <span className="flex flex-wrap items-center gap-2">
      <span translate="no" className="min-w-0 wrap-anywhere">
        {text}
      </span>
      <Btn
        size="sm"
        variant="ghost"
        icon="copy"
        aria-label={`Copy ${label.toLowerCase()}`}
        onClick={() =>
          flashMessages.add({ type: 'copy-text', label, message: text, sticky: true, view: CopyTextFlash })
        }
      />
    </span>
  );
}

function CopyTextFlash({ flash }: { flash: Flash }) {
  return (
    <StyledFlash flash={flash} icon="copy">
      <p translate="no" className="font-mono text-xl select-all">
        {flash.message}
      </p>
    </StyledFlash>
  );
}
