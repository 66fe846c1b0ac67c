import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { useViewState } from '@core/views/use-view-state';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { formatNumber } from '@lib/numbers/format-number';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { hasOnlyOwnDrivers, loadOwnDrivers } from '@records/driver-days/own-drivers';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { Switch } from '@ui/inputs/switch';
import { List } from '@ui/lists/list';
import { useNow } from '@ui/motion/use-now';
import { Tabs } from '@ui/navigation/tabs';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { useState } from 'react';
import { BulkEditor } from '../bulk/bulk-editor';
import { OpenSheets } from '../bulk/open-sheets';
import { SheetExports } from '../bulk/sheet-exports';
import { SheetRow } from '../bulk/sheet-row';
import { DeleteSheetsDialog } from '../driver-days/delete-sheets-dialog';
import {
  describeMissingShifts,
  type DriverDay,
  DRIVER_DAY_QUERY,
  isOver,
  loadTimeCards,
  openDriverDaySheet,
  plansOf,
  titleOf,
} from '../driver-days/driver-days';
import { odometerMiles } from '../driver-days/driver-summaries';
import { DriverDaysRoute } from './driver-days.route';

export const DriverDaysView = routeView(DriverDaysRoute, ({ route, screen, modelTask }) => {
  useRefreshWhileShown(modelTask);
  const { isManagerOfTrucker, userId } = useService(SessionUser);
  const [tab, setTab] = useState('manage');
  const [isShowingLineItems, setIsShowingLineItems] = useState(false);
  const [isDeleting, setIsDeleting] = useState(false);
  const days = route.filteredDriverDays;
  const now = useNow();
  // A driver enters the hours of the drivers whom they manage, and those that the server lets them submit.
  const isDriver = hasOnlyOwnDrivers(route);
  const ownDrivers = useComputedTask([isDriver, route.param('trucker_id')], function* ([isLimited, id]) {
    return isLimited ? yield* loadOwnDrivers(route, id) : [];
  });
  const mayEnter = ({ driverId, timeSheet }: DriverDay) =>
    !isDriver ||
    driverId === userId ||
    !!timeSheet?.meta.current_user_can_submit ||
    !!ownDrivers.value?.some(({ id }) => id === driverId);
  const entered = days.filter(mayEnter);
  const withoutSheet = entered.filter((day) => !day.timeSheet && isOver(day, now));
  const aheadCount = entered.filter((day) => !day.timeSheet && !isOver(day, now)).length;
  const editable = entered.filter(({ timeSheet }) => timeSheet?.isEditable);
  // Leaves out rejected sheets, because their drivers still have to correct the hours.
  const unsubmitted = editable.filter(({ timeSheet }) => timeSheet?.status === 'editing');
  const submitted = days.filter(
    ({ timeSheet }) => timeSheet?.status === 'submitted' && timeSheet.meta.current_user_can_approve,
  );

  const reloadTask = useTask({}, function* (ids: string[]): Flow {
    yield* route.use(QueryAll).byIds('trucker-shift-set', ids, DRIVER_DAY_QUERY);
  });
  const sheets = useViewState(OpenSheets, { afterChange: (ids) => reloadTask.start(ids) });

  const openTask = useTask({ policy: 'drop' }, function* (chosen: readonly DriverDay[]): Flow {
    // The cards propose the hours of new sheets. For saved sheets, they only tell whether the hours may have been worked.
    const cards = loadTimeCards(sheets, chosen);
    yield* chosen.every(({ timeSheet }) => timeSheet) ? orIfFailed(cards, undefined) : cards;
    sheets.add(yield* all(chosen.map((day) => spawn(sheets, () => openDriverDaySheet(day)))));
  });

  return (
    <PageLayout
      title="Time Sheets"
      icon="time-sheet"
      toolbar={<ListFilters screen={screen} />}
      actions={
        <>
          <BtnLinkTo to="~time-sheet-line-items" icon="list">
            Line Items
          </BtnLinkTo>
          <BtnLinkTo to="~time-sheets.approved" icon="report">
            Approved Time
          </BtnLinkTo>
        </>
      }
    >
      <LoadedItems
        from={modelTask}
        items={days}
        empty={emptyOrNoMatches(screen, { icon: 'time-sheet', title: 'Nobody drove in the past week' })}
      >
        {() => (
          <Tabs
            aria-label="Time sheets"
            tabs={[
              { id: 'manage', label: 'Manage' },
              { id: 'export', label: 'Export' },
            ]}
            selected={tab}
            onSelect={setTab}
          >
            {tab === 'export' ? (
              <SheetExports
                brokerId={route.param('branch_id')}
                timeSheets={compact(days.map((day) => day.timeSheet))}
              />
            ) : (
              <div className="grid grid-cols-1 gap-4">
                <div className="flex flex-wrap items-center gap-2">
                  {withoutSheet.length > 0 && (
                    <Btn
                      variant="primary"
                      size="sm"
                      icon="plus"
                      isPending={openTask.isRunning}
                      onClick={() => openTask.start(withoutSheet)}
                    >
                      Add {countOf(withoutSheet.length, 'Time Sheet')}
                    </Btn>
                  )}
                  {submitted.length > 0 && (
                    <Btn
                      size="sm"
                      icon="check"
                      isPending={openTask.isRunning}
                      onClick={() => openTask.start(submitted)}
                    >
                      Review {submitted.length} Submitted
                    </Btn>
                  )}
                  {editable.length > 0 && (
                    <Btn
                      size="sm"
                      icon="edit"
                      isPending={openTask.isRunning}
                      onClick={() => openTask.start(editable)}
                    >
                      Edit {editable.length}
                    </Btn>
                  )}
                  {unsubmitted.length > 0 && (
                    <Btn size="sm" icon="trash-alt" onClick={() => setIsDeleting(true)}>
                      Delete…
                    </Btn>
                  )}
                  {aheadCount > 0 && (
                    <span className="text-ink-muted">{countOf(aheadCount, 'day')} not over yet</span>
                  )}
                  <Switch
                    label="Line items"
                    className="ml-auto"
                    value={isShowingLineItems}
                    onChange={setIsShowingLineItems}
                  />
                </div>
                <List aria-label="Driver days" size="sm">
                  {days.map((day) => (
                    <SheetRow
                      key={day.id}
                      name={titleOf(day)}
                      facts={[
                        ...plansOf(day).map((plan) => plan.jobName),
                        day.trailerClassification?.name,
                        day.odometerDistance
                          ? `${formatNumber(odometerMiles(day), { precision: 0 })} miles`
                          : null,
                        describeMissingShifts(day),
                      ]}
                      timeSheet={day.timeSheet}
                      isShowingLineItems={isShowingLineItems}
                      onEdit={mayEnter(day) ? () => openTask.start([day]) : undefined}
                      afterDestroy={() => reloadTask.start([day.id])}
                    />
                  ))}
                </List>
              </div>
            )}
          </Tabs>
        )}
      </LoadedItems>
      <BulkEditor
        sheets={sheets}
        canApprove={sheets.list.every(
          ({ form: { timeSheet } }) => timeSheet?.meta.current_user_can_approve ?? isManagerOfTrucker,
        )}
      />
      {isDeleting && <DeleteSheetsDialog days={unsubmitted} onClose={() => setIsDeleting(false)} />}
    </PageLayout>
  );
});
