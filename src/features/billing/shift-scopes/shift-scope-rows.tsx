import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Query } from '@data/server/query';
import { WEEKDAY_NAMES } from '@lib/constants/weekdays';
import { TIME_FORMAT } from '@lib/dates/time-of-day';
import { yesNo } from '@lib/labels/value-labels';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { useFormatDateTime, useFormatWhen } from '@platform/time/use-format-date-time';
import type { ShiftScope, ShiftScopeCriterion } from '@records/shift-scopes/shift-scope';
import { CardRow } from '@ui/cards/card-row';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { DAYS_OF_WEEK_LABEL, SCOPE_CRITERIA } from './scope-criteria';
import { useRecordsById } from './use-records-by-id';

export const SCOPED_SHIFT_INCLUDES = [
  'job-schedule-shift',
  'job-schedule-shift.customer',
  'job-schedule-shift.accepted-trucker',
  'job-schedule-shift.job',
  'job-schedule-shift.job.job-production-plan',
  'job-schedule-shift.accepted-driver',
];

/** The criteria that a scope holds, as rows of a card. */
export const ShiftScopeRows = observer(function ShiftScopeRows({
  shiftScope: scope,
}: {
  shiftScope: Maybe<ShiftScope>;
}) {
  const formatDateTime = useFormatDateTime();
  const formatWhen = useFormatWhen();

  if (!scope) return null;

  const zone = { timeZone: scope.zone };
  const shiftIds = scope.tenderJobScheduleShiftIds;

  const textOf = (key: Exclude<ShiftScopeCriterion, 'trailerClassifications'>) => {
    if (key === 'minuteMin' || key === 'minuteMax')
      return formatDateTime(scope[`${key}Time`], TIME_FORMAT, { ...zone, asEntered: true });

    const value = scope[key];

    if (value instanceof Date) return formatDateTime(value, 'LLL', zone);

    return typeof value === 'boolean'
      ? yesNo(value)
      : joinPresent([String(value), SCOPE_CRITERIA[key].unit], ' ');
  };

  return (
    <>
      {scope.shiftScopeAttributes.map((key) =>
        key === 'trailerClassifications' ? (
          <RecordsRow
            key={key}
            label={SCOPE_CRITERIA[key].label}
            type="trailer-classification"
            ids={scope.trailerClassificationIds}
            nameOf={({ name }) => name}
          />
        ) : (
          <CardRow key={key} label={SCOPE_CRITERIA[key].label}>
            {textOf(key)}
          </CardRow>
        ),
      )}
      {scope.daysOfWeek.length > 0 && (
        <CardRow label={DAYS_OF_WEEK_LABEL}>
          {joinPresent(
            sortBy(scope.daysOfWeek, (day) => day).map((day) => WEEKDAY_NAMES[day]),
            ', ',
          )}
        </CardRow>
      )}
      {scope.stateCodes.length > 0 && <CardRow label="States">{scope.stateCodes.join(', ')}</CardRow>}
      {scope.countryCodes.length > 0 && <CardRow label="Countries">{scope.countryCodes.join(', ')}</CardRow>}
      <RecordsRow
        label="Customers"
        type="customer"
        ids={scope.customerIds}
        nameOf={({ companyName }) => companyName}
        orderBy={({ companyName }) => companyName}
      />
      <RecordsRow
        label="Material sites"
        type="material-site"
        ids={scope.materialSiteIds}
        nameOf={({ name }) => name}
      />
      <RecordsRow
        label="Materials"
        type="material-type"
        ids={scope.materialTypeIds}
        nameOf={({ name }) => name}
      />
      <RecordsRow
        label="Cost codes"
        type="cost-code"
        ids={scope.costCodeIds}
        query={{ include: 'customer' }}
        nameOf={({ label }) => label}
      />
      <RecordsRow
        label="Drivers"
        type="user"
        ids={scope.driverIds}
        nameOf={({ name }) => name}
        orderBy={({ name }) => name}
      />
      <RecordsRow
        label="Shifts"
        type="tender-job-schedule-shift"
        ids={shiftIds}
        query={{ include: SCOPED_SHIFT_INCLUDES }}
        nameOf={(shift) =>
          joinPresent(
            [`#${shift.id}`, shift.jobProductionPlan?.jobName, formatWhen(shift.startAt, zone)],
            ' ',
          )
        }
        orderBy={({ id }) => shiftIds.indexOf(id)}
      />
    </>
  );
});

interface RecordsRowProps<Name extends RecordName> {
  label: string;
  type: Name;
  ids: readonly string[];
  query?: Query;
  nameOf: (record: RecordOf<Name>) => Maybe<string>;
  orderBy?: (record: RecordOf<Name>) => Maybe<string | number>;
}

const RecordsRow = observer(function RecordsRow<Name extends RecordName>({
  label,
  type,
  ids,
  query,
  nameOf,
  orderBy = () => 0,
}: RecordsRowProps<Name>) {
  const records = useRecordsById(type, ids, query);

  if (ids.length === 0) return null;

  return (
    <CardRow label={label} isLoading={records.isLoading}>
      {records.errors.length > 0 ? (
        <FailedPart from={records} />
      ) : (
        joinPresent(sortBy(records.value, orderBy).map(nameOf), ', ')
      )}
    </CardRow>
  );
});
