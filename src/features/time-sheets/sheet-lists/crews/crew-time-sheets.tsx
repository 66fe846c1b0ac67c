import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { ComputedTask } from '@core/tasks/computed-task';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { useViewState } from '@core/views/use-view-state';
import { QueryAll } from '@data/loading/query-all';
import { Fetch } from '@data/persistence/fetch';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { TimeOffInHours } from '@features/time-sheets/sheet-form/time-off-in-hours';
import { formatKey } from '@lib/labels/key-labels';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { SearchInput } from '@ui/inputs/search-input';
import { Switch } from '@ui/inputs/switch';
import { List } from '@ui/lists/list';
import { Tabs } from '@ui/navigation/tabs';
import { MenuItem } from '@ui/overlays/menu';
import { OnceNearView } from '@ui/scrolling/once-near-view';
import { Select } from '@ui/selects/select';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { BulkEditor } from '../bulk/bulk-editor';
import { OpenSheets } from '../bulk/open-sheets';
import { SheetExports } from '../bulk/sheet-exports';
import { SheetRow } from '../bulk/sheet-row';
import {
  type Requirement,
  REQUIREMENT_INCLUDES,
  takesTimeSheets,
  nameOf,
  matchesSearch,
  openCrewSheets,
  cloneTimeSheetsFromSourcePlan,
} from './crew-sheets';
import { ListedRows } from './listed-rows';
import { SourcePlanPicker } from './source-plan-picker';

type Plan = RecordOf<'job-production-plan'>;

const CARD_HEIGHT = 64;
const ROW_HEIGHT = 64;

/** The choices that a screen may keep in its address. */
export interface CrewSheetsDisplay {
  tab: string;
  isLineItemsExpanded: boolean;
}

interface Props {
  brokerId: string;
  from: Loadable<readonly Requirement[]> & Pick<ComputedTask<unknown>, 'wait' | 'hasStandingFailure'>;
  only?: (requirement: Requirement) => boolean;
  /** Says what is needed before crews are listed here. */
  emptyText?: string;
  display: CrewSheetsDisplay;
}

/** The crews of one or more plans with their time sheets: to enter, copy, approve and export. */
export const CrewTimeSheets = observer(function CrewTimeSheets(props: Props) {
  const { brokerId, from, only, display } = props;
  const { emptyText = 'Laborers and machines appear here once they are assigned to a plan.' } = props;
  const [searchText, setSearchText] = useState('');
  const [classification, setClassification] = useState<string | null>(null);
  const [isShowingUnassigned, setIsShowingUnassigned] = useState(false);
  const isExporting = display.tab === 'export';

  // Colleagues enter sheets, too, and add people and machines to the plans.
  useRefreshWhileShown(from);
  const { present: listed } = useViewState(ListedRows, { from, only, isShowingUnassigned });

  const requirements = listed.filter(
    (each) =>
      (!classification || each.classificationName === classification) &&
      (isExporting || matchesSearch(each, searchText)),
  );
  const classifications = uniq(
    compact([classification, ...listed.map((each) => each.classificationName)]),
  ).toSorted();

  return (
    <Tabs
      aria-label="Time sheets"
      tabs={[
        { id: 'manage', label: 'Manage' },
        { id: 'export', label: 'Export' },
      ]}
      selected={isExporting ? 'export' : 'manage'}
      onSelect={(tab) => (display.tab = tab)}
    >
      <div className="grid grid-cols-1 gap-4">
        <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
          {!isExporting && (
            <SearchInput
              label="Search crews"
              placeholder="Name or job"
              size="sm"
              className="sm:w-64"
              value={searchText}
              onSearch={(text) => setSearchText(text ?? '')}
            />
          )}
          <Select
            label="Classification"
            isLabelHidden
            isClearable
            size="sm"
            blankLabel="All classifications"
            className="w-48"
            options={classifications.map((name) => ({ value: name, label: name }))}
            value={classification}
            onChange={setClassification}
          />
          {!isExporting && (
            <>
              <Switch
                label="Line items"
                value={display.isLineItemsExpanded}
                onChange={(isOn) => (display.isLineItemsExpanded = isOn)}
              />
              <Switch label="Unassigned" value={isShowingUnassigned} onChange={setIsShowingUnassigned} />
            </>
          )}
        </div>
        <LoadedItems
          from={from}
          items={requirements}
          empty={{
            icon: 'time-sheet',
            title: 'No crew to show',
            description: emptyText,
          }}
        >
          {() =>
            isExporting ? (
              <SheetExports
                brokerId={brokerId}
                timeSheets={compact(requirements.map((each) => each.timeSheet))}
              />
            ) : (
              <div className="grid grid-cols-1 gap-4">
                {[...groupToMap(requirements, (each) => each.jobProductionPlan)].map(
                  ([plan, crew]) =>
                    plan && (
                      <OnceNearView key={plan.id} height={CARD_HEIGHT + crew.length * ROW_HEIGHT}>
                        <PlanCrew plan={plan} crew={crew} isShowingLineItems={display.isLineItemsExpanded} />
                      </OnceNearView>
                    ),
                )}
              </div>
            )
          }
        </LoadedItems>
      </div>
    </Tabs>
  );
});

interface PlanCrewProps {
  plan: Plan;
  crew: readonly Requirement[];
  isShowingLineItems: boolean;
}

const PlanCrew = observer(function PlanCrew({ plan, crew, isShowingLineItems }: PlanCrewProps) {
  const formatWhen = useFormatWhen();
  const [isImporting, setIsImporting] = useState(false);
  const { isManagerOfCustomer, isMemberOfBranch } = useService(SessionUser);

  const reloadTask = useTask({}, function* (ids: string[]): Flow {
    yield* plan.use(QueryAll).byIds('crew-requirement', ids, { include: REQUIREMENT_INCLUDES });
  });
  const sheets = useViewState(OpenSheets, { afterChange: (ids) => reloadTask.start(ids) });

  const openTask = useTask({ policy: 'enqueue' }, function* (requirements: readonly Requirement[]): Flow {
    sheets.add(yield* openCrewSheets(plan, requirements));
  });

  const approver = useComputedTask(sheets.list.length > 0, function* (isEditing): Flow<boolean> {
    if (!isEditing) return false;
    const right = 'current_user_is_time_card_approver,-default';

    return Boolean(yield* plan.use(Fetch).meta('job-production-plan', plan.id, right));
  });

  const isOpen = takesTimeSheets(plan);
  const withoutSheet = crew.filter(({ timeSheet }) => !timeSheet);
  const editable = crew.filter(({ timeSheet }) => timeSheet?.isEditable ?? true);
  const submitted = crew.filter(({ timeSheet }) => timeSheet?.status === 'submitted');

  const copyTask = useTask({ policy: 'drop' }, function* (source: Plan): Flow {
    setIsImporting(false);
    // New forms show only once they have the copied hours. Otherwise these would replace what the user has typed.
    const isOpening = sheets.list.length === 0;
    const copies = isOpening ? yield* openCrewSheets(plan, withoutSheet) : sheets.list;
    const unchanged = yield* cloneTimeSheetsFromSourcePlan(plan.app, copies, source.id);
    if (isOpening) sheets.add(copies);
    if (unchanged.length > 0) {
      const names =
        unchanged.length === copies.length ? 'this crew' : unchanged.map(({ title }) => title).join(', ');
      plan.use(FlashMessages).warning(`That plan has no hours in the same role for ${names}. Check theirs.`);
    }
  });

  const copyButton = (
    <Btn
      icon="copy"
      size="sm"
      className="w-fit"
      isPending={copyTask.isRunning}
      onClick={() => setIsImporting(true)}
    >
      Copy From…
    </Btn>
  );

  return (
    <>
      <Card
        title={plan.jobName}
        subtitle={joinPresent(
          [
            formatWhen(plan.startOn),
            plan.jobNumber,
            isCalledOff(plan) && formatKey(plan.status),
            `${crew.length - withoutSheet.length} of ${countOf(crew.length, 'sheet')}`,
            !isOpen && 'Takes no time sheets in its status',
          ],
          ' · ',
        )}
        actions={
          isOpen && (
            <>
              {withoutSheet.length > 0 && copyButton}
              {submitted.length > 0 && (
                <Btn icon="check" isPending={openTask.isRunning} onClick={() => openTask.start(submitted)}>
                  Review {submitted.length} Submitted
                </Btn>
              )}
              {editable.length > 0 && (
                <Btn icon="edit" isPending={openTask.isRunning} onClick={() => openTask.start(editable)}>
                  Enter All
                </Btn>
              )}
            </>
          )
        }
      >
        <List aria-label={joinPresent(['Crew of', plan.jobName])} size="sm">
          {crew.map((requirement) => {
            const peers = editable.filter(
              (each) => each.resourceClassification === requirement.resourceClassification,
            );

            return (
              <SheetRow
                key={requirement.id}
                name={nameOf(requirement)}
                facts={[requirement.classificationName, requirement.resource?.externalId]}
                timeSheet={requirement.timeSheet}
                isShowingLineItems={isShowingLineItems}
                onEdit={isOpen ? () => openTask.start([requirement]) : undefined}
                afterDestroy={() => reloadTask.start([requirement.id])}
                menu={
                  isOpen &&
                  peers.length > 1 && (
                    <MenuItem onClick={() => openTask.start(peers)}>
                      Enter All of This Classification
                    </MenuItem>
                  )
                }
              />
            );
          })}
        </List>
      </Card>
      <BulkEditor
        sheets={sheets}
        canApprove={approver.value || isManagerOfCustomer || isMemberOfBranch}
        warning={<TimeOffInHours plan={plan} sheets={sheets.list} />}
      >
        {copyButton}
      </BulkEditor>
      <SourcePlanPicker
        plan={plan}
        isShowing={isImporting}
        setIsShowing={setIsImporting}
        onSelectPlan={(source) => copyTask.start(source)}
      />
    </>
  );
});
