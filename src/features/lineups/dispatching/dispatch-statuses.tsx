import { errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { startPoll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { addDays, type Day } from '@lib/dates/day';
import { type DayPart, TIMES } from '@lib/dates/day-parts';
import { uniq } from '@lib/lists/uniq';
import { capitalize } from '@lib/text/casing';
import { MISSING, compact, isBlank, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { ProgressBar } from '@ui/loading/progress-bar';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

const POLL_EVERY_MS = 5 * 60_000;

interface BranchStatuses {
  broker: RecordOf<'broker'>;
  windows: { window: DayPart; date: Day; offeredPct: Maybe<number> }[];
}

class DispatchStatusesState extends ViewState<{ userId: string }> {
  @tracked accessor isExpanded = true;

  readonly statuses = modelTask(this, function* (): Flow<BranchStatuses[]> {
    const memberships = yield* this.use(QueryAll).perform('trucker-membership', {
      filter: { user: this.props.userId, kind: 'manager' },
      include: 'broker',
    });

    const branches: BranchStatuses[] = [];
    for (const broker of uniq(compact(memberships.map((membership) => membership.broker)))) {
      const windows: BranchStatuses['windows'] = [];

      for (const { label: window } of TIMES) {
        for (const date of this.datesOf(broker))
          windows.push({ window, date, offeredPct: yield* this.ask(broker, window, date) });
      }
      branches.push({ broker, windows });
    }

    return branches;
  });

  override setUp(): void {
    this.statuses.start();
    if (!this.use(SessionUser).isAdmin)
      startPoll(this, { every: POLL_EVERY_MS }, function* (): Flow {
        this.statuses.reload();
        yield* this.statuses.wait();
      });
  }

  private datesOf(broker: RecordOf<'broker'>): Day[] {
    const today = this.use(DateTimeFormatter).today(zoneOf(broker));
    return [0, 1, 2].map((days) => addDays(today, days));
  }

  private *ask(broker: RecordOf<'broker'>, window: DayPart, date: Day): Flow<Maybe<number>> {
    try {
      const status = yield* saveValues(this.use(Store).create('lineup-dispatch-status'), {
        broker,
        window,
        date,
      });
      return status.offeredPct;
    } catch (failure) {
      for (const { detail } of errorObjectsOf(failure))
        this.use(FlashMessages).warning(`Error fetching lineup dispatch status: ${detail}`, {
          timeout: 10_000,
        });

      return undefined;
    }
  }
}

/** Shows a trucker's manager how much of each branch's lineups has been offered, and so whether more work may come. */
export const DispatchStatuses = observer(function DispatchStatuses({ userId }: { userId: string }) {
  const formatWhen = useFormatWhen();
  const state = useViewState(DispatchStatusesState, { userId });
  if (state.statuses.value?.length === 0) return null;

  return (
    <Card
      title="Dispatch Status"
      subtitle="How much of the work has been offered to truckers."
      actions={
        <Btn
          variant="ghost"
          aria-expanded={state.isExpanded}
          onClick={() => (state.isExpanded = !state.isExpanded)}
        >
          {state.isExpanded ? 'Hide' : 'Show'}
        </Btn>
      }
    >
      {state.isExpanded && (
        <Loaded from={state.statuses}>
          {(branches) =>
            branches.map(({ broker, windows }) => (
              <CardBody key={broker.id} className="grid grid-cols-1 gap-x-8 gap-y-3 sm:grid-cols-3">
                <p className="col-span-full font-medium wrap-anywhere">{broker.companyName}</p>
                {windows.map(({ window, date, offeredPct }) => (
                  <ProgressBar
                    key={window + date}
                    label={`${formatWhen(date)} · ${capitalize(window)}`}
                    value={offeredPct ?? 0}
                    max={1}
                    valueLabel={isBlank(offeredPct) ? MISSING : undefined}
                  />
                ))}
              </CardBody>
            ))
          }
        </Loaded>
      )}
    </Card>
  );
});
