import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import { mapLoadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { gradeColor } from '@lib/colors/status-colors';
import { canWork } from '@lib/hauling/who-can-work';
import { uniq } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import { LocalSettings } from '@platform/storage/local-settings';
import type { ViewLineup } from '@records/lineup-view/lineup';
import { loadLineupsOfWindow } from '@records/lineup-view/queries';
import { Badge } from '@ui/badges/badge';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { CardBody } from '@ui/cards/card';
import { SearchInput } from '@ui/inputs/search-input';
import { Switch } from '@ui/inputs/switch';
import { FailedPart } from '@ui/states/failed-part';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { Button } from 'react-aria-components';
import { LineupTruckerAssignmentStats } from './lineup-trucker-assignment-stats';
import { LineupTruckers } from './lineup-truckers';
import { buildTruckerReportCards, TRUCKER_REPORT_DAYS } from './trucker-report-cards';

const HIDING_IDLE_SETTING = ['lineupSettings', 'isHidingNotAssignedRecently'] as const;
const HIDING_STATS_SETTING = ['lineupSettings', 'isHidingTruckerStats'] as const;

const KINDS = [
  { value: true, label: 'Brokered' },
  { value: false, label: 'Direct' },
];

interface Props {
  lineup: ViewLineup;
  branchId: string;
  /** If this is given, each row has a button that picks its trucker. */
  onPick?: (truckerId: string, isBrokered: boolean) => void;
  /** Whether the list opens with the branch's truckers, or with those whom the customer hires itself. */
  isBrokered?: boolean;
}

class TruckersListState extends ViewState<Props> {
  @tracked accessor truckerQuery = '';
  @tracked accessor isBrokered = this.props.isBrokered ?? true;
  @tracked accessor isShowingUnmanaged = false;

  readonly settings = this.use(LocalSettings);

  /** The branch's lineups of the same day or night. The same truckers work for all of them. */
  private readonly lineupIds = computedTask(
    this,
    () => ({ branchId: this.props.branchId, lineup: this.props.lineup }),
    function* ({ branchId, lineup: { id, startAtMin, startAtMax } }): Flow<string[]> {
      if (!startAtMin || !startAtMax) return [id];

      const lineups = yield* loadLineupsOfWindow(this, branchId, { startAtMin, startAtMax });
      return uniq([id, ...lineups.map((lineup) => lineup.id)]);
    },
  );

  /** Loads the counts afresh, because colleagues assign shifts too. The truckers show without waiting for them. */
  readonly counts = computedTask(
    this,
    () => this.props.branchId,
    function* (): Flow<true> {
      for (const id of (yield* this.lineupIds.wait()) ?? [])
        yield* this.use(LineupTruckerAssignmentStats).fetchStatistics.perform(id, { shouldReload: true });

      return true;
    },
  );

  readonly truckers = computedTask(
    this,
    () => this.props.branchId,
    function* (branchId) {
      // Waits for the counts if truckers without recent work are hidden. Otherwise they would show first, and then disappear.
      if (this.settings.isOn(...HIDING_IDLE_SETTING)) yield* settled(this.counts.wait());

      return (yield* this.use(LineupTruckers).fetchTruckersForBroker.perform(branchId))?.brokerTruckers;
    },
  );

  readonly directTruckers = computedTask(
    this,
    () => this.props.branchId,
    function* (branchId) {
      return (yield* this.use(LineupTruckers).fetchTruckersForBroker.perform(branchId))?.directTruckers;
    },
  );

  readonly truckerComparison = computedTask(
    this,
    () => ({ branchId: this.props.branchId, startAtMin: this.props.lineup.startAtMin }),
    function* ({ branchId, startAtMin }) {
      return startAtMin ? yield* buildTruckerReportCards(this, branchId, startAtMin) : undefined;
    },
  );

  get rows() {
    const { customerId } = this.props.lineup;
    const lineupIds = this.counts.value && this.lineupIds.value;
    const isHidingIdle = !!lineupIds && this.settings.isOn(...HIDING_IDLE_SETTING);
    const isDirect = (truckerId: string) =>
      this.directTruckers.value?.some(
        (link) => link.customerId === customerId && link.truckerId === truckerId,
      );

    return (this.truckers.value ?? [])
      .filter(canWork)
      .filter((trucker) =>
        this.isBrokered ? trucker.isManaged || this.isShowingUnmanaged : isDirect(trucker.id),
      )
      .filter((trucker) => containsText(trucker.companyName, this.truckerQuery))
      .map((trucker) => ({
        id: trucker.id,
        trucker,
        card: this.truckerComparison.value?.reportCards.find((card) => String(card.levelId) === trucker.id),
        counts: lineupIds && this.use(LineupTruckerAssignmentStats).countsOf(lineupIds, trucker.id),
      }))
      .filter(({ counts }) => !isHidingIdle || (counts && counts.assigned + counts.max > 0));
  }
}

/** The truckers that a lineup can use, with their grades and how much work they usually get. Put this in a card. */
export const TruckersList = observer(function TruckersList(props: Props) {
  const list = useViewState(TruckersListState, props);
  const hidden = list.settings.isOn(...HIDING_STATS_SETTING);

  return (
    <div className="divide-y">
      <CardBody className="flex flex-wrap items-center gap-x-4 gap-y-2">
        <SearchInput
          label="Search truckers"
          value={list.truckerQuery}
          onSearch={(text) => (list.truckerQuery = text)}
        />
        <BtnGrp
          aria-label="Kind of trucker"
          options={KINDS}
          selected={list.isBrokered}
          onSelect={(isOn: boolean) => (list.isBrokered = isOn)}
        />
        {list.isBrokered && (
          <Switch
            label="Unmanaged too"
            value={list.isShowingUnmanaged}
            onChange={(isOn) => (list.isShowingUnmanaged = isOn)}
          />
        )}
        <Switch
          label="Only with recent work"
          value={list.settings.isOn(...HIDING_IDLE_SETTING)}
          onChange={() => list.settings.toggleSetting(...HIDING_IDLE_SETTING)}
        />
        <Switch
          label="Grades and workload"
          value={!hidden}
          onChange={() => list.settings.toggleSetting(...HIDING_STATS_SETTING)}
        />
      </CardBody>

      <FailedPart from={list.truckerComparison} className="m-gutter" />

      <FailedPart
        heading="How much work they get could not be loaded"
        from={list.counts}
        className="m-gutter"
      />

      <LoadedItems
        from={mapLoadable(list.truckers, () => list.rows)}
        empty={{ icon: 'trucker', title: 'No truckers match' }}
      >
        {(rows) => (
          <DataTable
            aria-label="Truckers"
            rows={rows}
            defaultSort={{ by: 'Trucker', direction: 'ascending' }}
            columns={[
              {
                header: 'Trucker',
                value: ({ trucker }) => trucker.companyName,
                cell: ({ trucker }) =>
                  props.onPick ? (
                    <Button
                      className="link text-left"
                      onPress={() => props.onPick?.(trucker.id, list.isBrokered)}
                    >
                      {trucker.companyName}
                    </Button>
                  ) : (
                    trucker.companyName
                  ),
              },
              {
                header: 'Color',
                isWideOnly: true,
                value: ({ trucker }) => trucker.colorHex,
                cell: ({ trucker }) => (
                  <span
                    className="block size-2.5 rounded-full bg-pressed"
                    style={{ backgroundColor: trucker.colorHex ?? undefined }}
                  />
                ),
              },
              {
                header: `Grade (${TRUCKER_REPORT_DAYS} days)`,
                hidden,
                value: ({ card }) => card?.score,
                cell: ({ card }) =>
                  card?.grade && (
                    <Badge variant="soft" tone={gradeColor(card.grade)}>
                      {card.grade}
                    </Badge>
                  ),
              },
              {
                header: 'Shifts a Day',
                hidden,
                type: 'number',
                value: (row) => row.counts?.median,
                isWideOnly: true,
              },
              {
                header: 'Most in a Day',
                hidden,
                type: 'number',
                value: (row) => row.counts?.max,
                isWideOnly: true,
              },
              { header: 'Assigned', hidden, type: 'number', value: (row) => row.counts?.assigned },
            ]}
          />
        )}
      </LoadedItems>
    </div>
  );
});
