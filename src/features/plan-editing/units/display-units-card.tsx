import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { tryDelete } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { sortBy } from '@lib/lists/sort-by';
import { UnitOptions } from '@records/option-lists/unit-options';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';

type DisplayUnit = RecordOf<'job-production-plan-display-unit-of-measure'>;

export const DisplayUnitsCard = observer(function DisplayUnitsCard({ plan }: PlanEditorProps) {
  const store = useService(Store);
  const { planDisplayUnits } = useService(UnitOptions);
  const list = useService(PlanParts).displayUnits(plan.id);
  const units = sortBy(list.value, 'importance');

  const addTask = useTask({ policy: 'enqueue' }, function* (unitOfMeasureId: string): Flow {
    const unit = store.create('job-production-plan-display-unit-of-measure', { jobProductionPlan: plan });
    yield* saveValues(unit, { unitOfMeasureId }, { include: 'unit-of-measure' });
  });

  const moveUpTask = useTask({ policy: 'drop' }, function* (unit: DisplayUnit): Flow {
    yield* saveValues(unit, { importancePosition: units.indexOf(unit) - 1 });
    yield* list.reload();
  });

  const removeTask = useTask(function* (unit: DisplayUnit) {
    yield* tryDelete(unit, { failureType: 'warning' });
  });

  return (
    <Card
      title="Display units"
      subtitle="The units in which quantities are shown, the most important first."
      shouldAnimate={false}
    >
      <LoadedList
        aria-label="Display units"
        from={list}
        items={units}
        empty={{ title: 'No display units yet', isCompact: true }}
      >
        {(unit) => {
          const name = unit.unitOfMeasure?.name ?? 'unit';

          return (
            <ListItem
              title={name}
              actions={
                <>
                  {unit !== units[0] && (
                    <Btn
                      variant="ghost"
                      icon="arrow-up"
                      aria-label={`Move ${name} up`}
                      onClick={() => moveUpTask.start(unit)}
                    />
                  )}
                  <Btn
                    variant="ghost"
                    icon="times"
                    aria-label={`Remove ${name}`}
                    onClick={() => removeTask.start(unit)}
                  />
                </>
              }
            />
          );
        }}
      </LoadedList>

      <CardBody>
        <RecordPicker
          label="Add a display unit"
          isLabelHidden
          blankLabel="Add a display unit"
          model="unit-of-measure"
          from={planDisplayUnits}
          only={({ id }) => !units.some(({ unitOfMeasureId }) => unitOfMeasureId === id)}
          labelOf="name"
          isDisabled={addTask.isRunning}
          value={null}
          onChange={(id: string) => addTask.start(id)}
        />
      </CardBody>
    </Card>
  );
});
