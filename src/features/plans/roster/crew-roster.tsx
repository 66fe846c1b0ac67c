import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { CardViewSwitch } from '@ui/cards/card-view-switch';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CREW_VIEWS, type CrewView, ofKind, readOnlyCrewOf, loadReadOnlyCrew } from './read-only-crew';
import { EquipmentRow, LaborRow } from './roster-rows';

/** Who and what is on a plan, to read. */
export const CrewRoster = observer(function CrewRoster({ plan }: { plan: RecordOf<'job-production-plan'> }) {
  const store = useService(Store);

  const [selectedView, setSelectedView] = useState<CrewView>('both');

  const loaded = useComputedTask(plan.id, function* (id) {
    yield* loadReadOnlyCrew(store, id);
    return readOnlyCrewOf(store, id);
  });

  return (
    <>
      <CardViewSwitch
        aria-label="Kind of requirement"
        options={CREW_VIEWS}
        selected={selectedView}
        onSelect={setSelectedView}
      />

      <LoadedList
        aria-label="Crew requirements"
        from={loaded}
        items={ofKind(readOnlyCrewOf(store, plan.id), selectedView)}
        empty={{ title: `The plan has no ${selectedView === 'both' ? 'crew' : selectedView} requirements` }}
      >
        {(requirement) =>
          requirement.crewType === 'laborer' ? (
            <LaborRow requirement={requirement} canUpdatePlan={!!plan.meta.current_user_can_update} />
          ) : (
            <EquipmentRow requirement={requirement} />
          )
        }
      </LoadedList>
    </>
  );
});
