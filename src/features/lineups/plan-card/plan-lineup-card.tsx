import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { toTheEnd } from '@data/persistence/to-the-end';
import { addPlanToLineup } from '@features/plans/lineups/add-plan-to-lineup';
import { CreateLineup } from '@features/plans/lineups/create-lineup';
import { lineupLabel, offeredLineups } from '@features/plans/lineups/offered-lineups';
import { Btn } from '@ui/buttons/btn';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { Card, CardBody } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { TextInput } from '@ui/inputs/text-input';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { PlanOnLineup } from './plan-on-lineup';

interface Props {
  plan: RecordOf<'job-production-plan'>;
  /** Called after the user has put the plan on a lineup. */
  afterAddToLineup?: (planId: string, lineupId: string) => void;
}

/** Shows the lineup that a plan is on. If there is none, the user can add the plan to one that fits, or create one. */
export const PlanLineupCard = observer(function PlanLineupCard({ plan, afterAddToLineup }: Props) {
  const placement = useComputedTask(plan.id, function* () {
    yield* plan.load('lineupJobProductionPlan');
    return true;
  });
  const entry = plan.lineupJobProductionPlan;

  return (
    <Card
      title="Lineup"
      subtitle="Where dispatchers pick the truckers of a day or a night."
      shouldAnimate={false}
    >
      <Loaded from={placement}>
        {() =>
          entry?.lineupId && !entry.isNew ? (
            <PlanOnLineup plan={plan} lineupId={entry.lineupId} />
          ) : (
            <LineupChoices plan={plan} afterAddToLineup={afterAddToLineup} />
          )
        }
      </Loaded>
    </Card>
  );
});

const LineupChoices = observer(function LineupChoices({ plan, afterAddToLineup }: Props) {
  const creator = useService(CreateLineup);
  const lineups = useComputedTask([plan.id, plan.startOn, plan.startTime], () => offeredLineups(plan));
  const [name, setName] = useState('');

  // Two lineups without a name would look the same.
  const isNameRequired = lineups.value?.some((lineup) => !lineup.name?.trim()) ?? false;

  /** A colleague may have put the plan on a lineup meanwhile. The card then shows that lineup. */
  const reloadPlacement = () => plan.reloadRelationship('lineupJobProductionPlan');

  function* addTo(lineupId: string): Flow {
    yield* addPlanToLineup(plan, lineupId, plan.id);
    afterAddToLineup?.(plan.id, lineupId);
  }

  // Goes on if the user leaves. Otherwise the plan could stay off the lineup, or its trucks on the former one.
  const addPlanToLineupTask = useTask({ policy: 'drop', captureErrors: true }, (lineupId: string) =>
    toTheEnd(plan, function* (): Flow {
      if (!(yield* reloadPlacement())) yield* addTo(lineupId);
    }),
  );

  function* createWithPlan(): Flow {
    if (yield* reloadPlacement()) return;

    const label = name.trim() || undefined;
    const lineupId = yield* creator.createLineupTask.perform(plan.id, plan.customerId, label);
    if (lineupId) yield* addTo(lineupId);
  }

  const createTask = useTask({ policy: 'drop', captureErrors: true }, function* () {
    try {
      // Goes on if the user leaves. Otherwise the new lineup could stay without its plan.
      yield* toTheEnd(creator, createWithPlan);
    } catch (failure) {
      lineups.retry();
      throw failure;
    }
  });

  return (
    <Loaded from={lineups}>
      {(offered) => (
        <>
          <ServerErrors
            errors={[...addPlanToLineupTask.serverErrors, ...createTask.serverErrors]}
            className="m-gutter"
          />

          {offered.length > 0 && (
            <List aria-label="Lineups that the plan fits">
              {offered.map((lineup) => (
                <ListItem
                  key={lineup.id}
                  icon="lineup"
                  title={lineupLabel(lineup)}
                  actions={
                    <ClickTaskButton size="sm" onClick={() => addPlanToLineupTask.perform(lineup.id)}>
                      Add Plan
                    </ClickTaskButton>
                  }
                />
              ))}
            </List>
          )}

          <CardBody>
            {/* A form, so that Enter presses the button. The other fields of the page are saved by Enter, too. */}
            <form className="flex flex-wrap items-end gap-2" onSubmit={(event) => event.preventDefault()}>
              <TextInput
                label="Name of a new lineup"
                value={name}
                onChange={setName}
                isRequired={isNameRequired}
                className="min-w-48 flex-1"
              />
              <Btn
                type="submit"
                isPending={createTask.isRunning}
                isDisabled={!plan.startOn || (isNameRequired && !name.trim())}
                onClick={createTask.start}
              >
                Create Lineup
              </Btn>
            </form>
          </CardBody>
        </>
      )}
    </Loaded>
  );
});
