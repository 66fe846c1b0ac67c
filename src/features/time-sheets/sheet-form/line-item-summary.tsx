import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useRecord } from '@data/loading/use-record';
import { dayOf } from '@lib/dates/day';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatInZone } from '@lib/dates/format-in-zone';
import { formatCurrency } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { compact } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { FinancialRights } from '@session/rights/financial-rights';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';
import type { TimeSheetLineItemForm } from './line-item-form';
import { machineLabel } from './line-item-selects';
import type { TimeSheetForm } from './time-sheet-form';

interface Props {
  sheet: TimeSheetForm;
  item: TimeSheetLineItemForm;
  /** The project actuals of the plan, among which this line's is looked for. */
  actuals?: readonly RecordOf<'project-phase-cost-item-actual'>[];
}

/** A line item's times, and what they are charged to. */
export const LineItemSummary = observer(function LineItemSummary({ sheet, item, actuals = [] }: Props) {
  const { timeZoneId: timeZone, subject } = sheet;
  const zone = { timeZone, asEntered: true };
  const formatDateTime = useFormatDateTime();
  const { canUserViewProjectFinancials } = useService(FinancialRights);
  const costCode = useRecord('cost-code', item.costCodeId);
  const classification = useRecord(
    'time-sheet-line-item-classification',
    item.timeSheetLineItemClassificationId,
  );
  const craftClass = useRecord('craft-class', item.craftClassId);
  const machine = useRecord('equipment-requirement', item.equipmentRequirementId);

  const firstDay = subject?.isA('trucker-shift-set') ? subject.startOn : dayOf(sheet.startAt, timeZone);
  const isOnNextDay = compact([item.startAt, item.endAt]).some(
    (time) => firstDay && dayOf(time, timeZone) > firstDay,
  );
  // The plan may have been put off after somebody had worked.
  const startFormat = item.startAt && firstDay !== dayOf(item.startAt, timeZone) ? 'ddd LT' : 'LT';
  const [zoneBefore, zoneAfter] = [item.startAt, item.endAt].map((at) => formatInZone(at, 'z', timeZone));
  const allocationId = sheet.timeSheet?.timeSheetCostCodeAllocationId;
  const actual = actuals.find(
    (each) =>
      allocationId &&
      costCode &&
      each.costCodeAllocationId === allocationId &&
      each.projectPhaseCostItem?.costCodeId === costCode.id,
  );

  const facts = [
    item.description,
    costCode?.label,
    classification?.name,
    craftClass?.name,
    machine && machineLabel(machine),
    item.breakMinutes ? `${formatHoursMinutes(item.breakMinutes)} break` : null,
    actual &&
      joinPresent(
        [
          actual.projectPhaseCostItem?.projectCostClassification?.name,
          canUserViewProjectFinancials && formatCurrency(actual.costAmount),
        ],
        ': ',
      ),
  ];

  return (
    <div className="min-w-0 flex-1">
      <p className="flex flex-wrap items-center gap-x-2 tabular-nums">
        <span className="font-medium" title={formatDateTime(item.startAt, 'LT L', zone)}>
          {formatDateTime(item.startAt, startFormat, { ...zone, hideTimeZone: zoneBefore === zoneAfter })} –{' '}
          {formatDateTime(item.endAt, 'LT', zone)}
        </span>
        {item.minutes > 0 && <span className="text-ink-muted">{formatHoursMinutes(item.minutes)}</span>}
        {isOnNextDay && <Badge>Next day</Badge>}
        {item.holdsPlannedHours && <Badge tone="yellow">Planned hours</Badge>}
      </p>
      <p className="text-sm wrap-anywhere text-ink-muted">{joinPresent(facts, ' · ')}</p>
    </div>
  );
});
