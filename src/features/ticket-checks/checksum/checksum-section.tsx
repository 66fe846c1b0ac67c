import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { Masking } from '@data/masking/masking';
import { PageRefresh } from '@data/polling/page-refresh';
import type { PlanProps } from '@features/plans/frame/plan';
import { ShiftAssignmentDialog } from '@features/tickets/linking/shift-assignment-dialog';
import { formatJobLabel } from '@lib/labels/job-labels';
import { splitCommaList } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { zoneOf } from '@records/zones/zone-of';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { CardBody } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { SearchInput } from '@ui/inputs/search-input';
import { Switch } from '@ui/inputs/switch';
import { Heading } from '@ui/layout/heading';
import { TextLink } from '@ui/navigation/text-link';
import { ModeBar } from '@ui/page/mode-bar';
import { SelectAllBox } from '@ui/selection/select-all-box';
import { Loaded } from '@ui/states/loaded';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { tickColumn } from '@ui/tables/tick-column';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { JobNumberCorrectionDialog } from './job-number-correction-dialog';
import { PlanChecksum } from './plan-checksum';
import { RawJobNumberChip } from './raw-job-number-chip';
import { RawJobNumbers } from './raw-job-numbers';
import { type ChecksumGroup, type Grouping, GROUPINGS } from './raw-tickets';

const RANGES = [
  { value: 'usual', label: "The plan's hours" },
  { value: 'extended', label: 'Longer' },
] as const;

interface ChecksumProps {
  checksum: PlanChecksum;
}

/** Shows whether all tickets that the material sites recorded for a plan are on its shifts. */
export const ChecksumSection = observer(function ChecksumSection({ plan }: PlanProps) {
  const checksum = useViewState(PlanChecksum, { plan });

  return (
    <>
      <CardBody className="grid grid-cols-1 gap-2">
        <Heading>Job numbers at the material sites</Heading>
        <RawJobNumbers plan={plan} />
      </CardBody>
      {plan.rawJobNumber && checksum.canExtendRange && <Hours checksum={checksum} />}
      <Loaded
        from={checksum.loading.current}
        empty={{
          title: 'Nothing to compare yet',
          description: plan.jobNumber
            ? `Press ${plan.jobNumber} above to confirm that the sites record this plan’s loads under it, or press another number.`
            : 'Choose the job numbers under which the sites record this plan’s loads.',
          isCompact: true,
        }}
      >
        {() => <Comparison checksum={checksum} />}
      </Loaded>
    </>
  );
});

const Comparison = observer(function Comparison({ checksum }: ChecksumProps) {
  const { soldRows, rowsOfPlan, matchedRows, unit } = checksum;
  const precision = { precision: 2 };
  const unitName = unit?.abbrLabel ?? 'tons';

  return (
    <>
      <Clashes checksum={checksum} />
      <CardCells>
        <CardCell label={`Recorded at the sites (${unitName})`} hint={countOf(soldRows.length, 'ticket')}>
          {formatNumber(checksum.volumeOf(soldRows), precision)}
        </CardCell>
        <CardCell label={`For this plan (${unitName})`} hint={countOf(rowsOfPlan.length, 'ticket')}>
          {formatNumber(checksum.volumeOf(rowsOfPlan), precision)}
        </CardCell>
        <CardCell label={`On shifts (${unitName})`} hint={countOf(matchedRows.length, 'ticket')}>
          {formatNumber(checksum.volumeOf(matchedRows), precision)}
        </CardCell>
        <CardCell label="Not accepted yet" tone={checksum.unacceptedCount > 0 ? 'yellow' : undefined}>
          {checksum.unacceptedCount}
        </CardCell>
      </CardCells>
      {checksum.rowsNotInScope.map(({ reason, rows }) => (
        <AlertBox key={reason}>
          {reason}{' '}
          <Btn size="xs" onClick={() => checksum.selection.replace(rows)}>
            Select {countOf(rows.length, 'ticket')}
          </Btn>
        </AlertBox>
      ))}
      <Controls checksum={checksum} />
      <div className="flex flex-col divide-y empty:hidden">
        <BulkActions checksum={checksum} />
        {checksum.groups.map(
          (group) => group.rows.length > 0 && <Group key={group.name} {...{ checksum, group }} />,
        )}
      </div>
      {checksum.rawMaterialTransactions.length === 0 && (
        <CardBody className="text-ink-muted">No such tickets.</CardBody>
      )}
    </>
  );
});

const Clashes = observer(function Clashes({ checksum }: ChecksumProps) {
  const clashes = checksum.loading.current.value?.clashes;
  if (!clashes?.isNamesClashing) return null;

  const allRawJobNumbers = compact(clashes.allRawJobNumbers);

  return (
    <AlertBox tone="red">
      <p>Several plans claim the same job number, so their tickets cannot be told apart.</p>
      <ul aria-label="Clashing plans">
        {clashes.plans.map(({ plan, rawJobNumbers }) => (
          <li key={plan.id} className="flex flex-wrap items-center gap-2">
            <TextLink
              to="browse.jump-to"
              query={{ toResource: 'job-production-plan', toResourceId: plan.id }}
            >
              {formatJobLabel(plan)}
            </TextLink>
            {rawJobNumbers.map((rawJobNumber) => (
              <RawJobNumberChip key={rawJobNumber} {...{ rawJobNumber, allRawJobNumbers }} />
            ))}
          </li>
        ))}
      </ul>
    </AlertBox>
  );
});

const Hours = observer(function Hours({ checksum }: ChecksumProps) {
  const { isViaPlansDefaultRange, range } = checksum;
  const timeZoneId = zoneOf(checksum.props.plan);

  return (
    <CardBody className="flex flex-wrap items-end gap-3">
      <BtnGrp
        aria-label="Hours"
        size="sm"
        options={RANGES}
        selected={isViaPlansDefaultRange ? 'usual' : 'extended'}
        onSelect={(value: string) => (checksum.isViaPlansDefaultRange = value === 'usual')}
      />
      {!isViaPlansDefaultRange && (
        <>
          <DateTimeInput
            label="From"
            {...{ timeZoneId }}
            value={range.min}
            onChange={(time: Date | null) => (checksum.transactionAtMin = time)}
          />
          <DateTimeInput
            label="To"
            {...{ timeZoneId }}
            isUpperLimit
            value={range.max}
            onChange={(time: Date | null) => (checksum.transactionAtMax = time)}
          />
        </>
      )}
    </CardBody>
  );
});

const Controls = observer(function Controls({ checksum }: ChecksumProps) {
  return (
    <CardBody className="flex flex-wrap items-end gap-3">
      <BtnGrp
        aria-label="Group by"
        size="sm"
        options={GROUPINGS}
        selected={checksum.groupBy}
        onSelect={(groupBy: Grouping) => (checksum.groupBy = groupBy)}
      />
      <SearchInput
        value={checksum.searchText}
        placeholder="Ticket, truck, driver or material"
        className="w-full sm:w-72"
        onSearch={(text) => (checksum.searchText = text)}
      />
      <Switch
        label="Only those without an accepted ticket"
        value={checksum.showOnlyUnmatched}
        onChange={(isOn) => (checksum.showOnlyUnmatched = isOn)}
      />
      <Switch
        label="Name the drivers"
        value={checksum.isShowingTruckDescription}
        onChange={(isOn) => (checksum.isShowingTruckDescription = isOn)}
      />
    </CardBody>
  );
});

const Group = observer(function Group({ checksum, group }: ChecksumProps & { group: ChecksumGroup }) {
  const masking = useService(Masking);
  const { rows } = group;
  const name = checksum.groupBy === 'trip_origin_name' ? masking.shown('job-name', group.name) : group.name;
  const { selection } = checksum;

  return (
    <section aria-label={name}>
      <CardBody className="flex items-center justify-between gap-3">
        <SelectAllBox
          selection={selection}
          items={rows}
          label={`${name} (${countOf(rows.length, 'ticket')})`}
        />
        <span className="tabular-nums">{formatNumber(checksum.volumeOf(rows), { precision: 2 })}</span>
      </CardBody>
      <DataTable
        aria-label={`Tickets: ${name}`}
        rows={rows}
        columns={[
          tickColumn({ selection, nameOf: (row) => `ticket ${row.ticket_number ?? ''}` }),
          { header: 'Ticket', value: (row) => row.ticket_number },
          {
            header: 'Quantity',
            type: 'number',
            format: { precision: 2 },
            value: (row) => checksum.getVolumeFromRmt(row),
          },
          {
            header: 'Status',
            value: (row) => checksum.ticketOf(row)?.status,
            cell: (row) => <StatusBadge status={checksum.ticketOf(row)?.status} />,
          },
          { header: 'Truck', isWideOnly: true, value: (row) => row.truck_name },
          {
            header: 'Driver',
            isWideOnly: true,
            hidden: !checksum.isShowingTruckDescription,
            value: (row) => checksum.driverOf(row),
          },
          {
            header: 'Site',
            isWideOnly: true,
            value: (row) => masking.shown('job-name', row.trip_origin_name),
          },
          {
            header: 'Material',
            isWideOnly: true,
            value: (row) => masking.shown('material-type', row.material_name),
          },
          { header: 'Job number', isWideOnly: true, value: (row) => row.raw_job_number },
        ]}
      />
    </section>
  );
});

const BulkActions = observer(function BulkActions({ checksum }: ChecksumProps) {
  const pageRefresh = useService(PageRefresh);
  const [dialog, setDialog] = useState<'link' | 'correct' | null>(null);
  const selected = checksum.selection.among(checksum.allRows);
  const { plan } = checksum.props;
  const tickets = uniq(compact(selected.map((row) => checksum.ticketOf(row))));
  const onClose = () => setDialog(null);

  function afterChange() {
    onClose();
    checksum.loading.retry();
    pageRefresh.trigger();
  }

  if (selected.length === 0) return null;

  return (
    <>
      <ModeBar label="Selected tickets" onDone={checksum.selection.clear}>
        <span className="font-medium">{countOf(selected.length, 'ticket')} selected</span>
        <Btn onClick={() => setDialog('correct')}>Correct Job Number</Btn>
        <Btn variant="primary" isDisabled={tickets.length === 0} onClick={() => setDialog('link')}>
          Link to a Shift
        </Btn>
      </ModeBar>
      {dialog === 'link' && (
        <ShiftAssignmentDialog
          tickets={tickets}
          jobProductionPlanId={plan.id}
          selectedOption="job"
          {...{ afterChange, onClose }}
        />
      )}
      {dialog === 'correct' && (
        <JobNumberCorrectionDialog
          rows={selected}
          range={checksum.range}
          jobNumberSuggestion={splitCommaList(plan.rawJobNumber || plan.jobNumber)[0] ?? ''}
          afterSave={afterChange}
          onClose={onClose}
        />
      )}
    </>
  );
});
