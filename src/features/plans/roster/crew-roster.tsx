import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { loadAbsencesOfDay } from '@features/plans/crew-clashes/absences';
import { whyUnable } from '@lib/hauling/who-can-work';
import { compact } from '@lib/values/presence';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import { CardViewSwitch } from '@ui/cards/card-view-switch';
import { Switch } from '@ui/inputs/switch';
import { List } from '@ui/lists/list';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import {
  absenceOf,
  CREW_VIEWS,
  type CrewView,
  ofKind,
  type ReadOnlyRequirement,
  readOnlyCrewOf,
  loadReadOnlyCrew,
} from './read-only-crew';
import { EquipmentRow, LaborRow } from './roster-rows';
import { RosterTable } from './roster-table';

interface Props {
  plan: RecordOf<'job-production-plan'>;
  /** If this is given, each row is a button. */
  onEdit?: (requirement: ReadOnlyRequirement) => void;
}

/** Lists a plan's people and machines. Nothing can be changed here. */
export const CrewRoster = observer(function CrewRoster({ plan, onEdit }: Props) {
  const store = useService(Store);

  const [selectedView, setSelectedView] = useState<CrewView>('both');
  const [isExportView, setIsExportView] = useState(false);

  const loaded = useComputedTask(plan.id, function* (id) {
    yield* loadReadOnlyCrew(store, id);
    return readOnlyCrewOf(store, id);
  });

  useRefreshWhileShown(loaded);

  // Absences are often entered after the crew was chosen, for example when somebody is sick.
  const absences = useComputedTask([plan.startOn, plan.customer] as const, ([day, customer]) =>
    loadAbsencesOfDay(store, day, compact([customer])),
  );
  useRefreshWhileShown(absences, { every: 5 * 60_000 });

  // The plan may be a copy of last year's, so somebody on its crew may have left the company.
  const obstacleOf = ({ resource }: ReadOnlyRequirement) =>
    resource && OPEN_STATUSES.has(plan.status) ? whyUnable(resource) : undefined;

  return (
    <>
      <CardViewSwitch
        aria-label="Kind of requirement"
        options={CREW_VIEWS}
        selected={selectedView}
        onSelect={setSelectedView}
      >
        <Switch label="Table for export" value={isExportView} onChange={setIsExportView} />
      </CardViewSwitch>

      <LoadedItems
        from={loaded}
        items={ofKind(readOnlyCrewOf(store, plan.id), selectedView)}
        empty={{
          title: `The plan has no ${selectedView === 'both' ? 'crew' : selectedView} requirements`,
          isCompact: true,
        }}
      >
        {(requirements) =>
          isExportView ? (
            <RosterTable
              requirements={requirements}
              whyMissing={(each) => obstacleOf(each) ?? (absenceOf(each, absences.value) && 'Away')}
            />
          ) : (
            <List aria-label="Crew requirements">
              {requirements.map((each) =>
                each.crewType === 'labor' ? (
                  <LaborRow
                    key={each.clientId}
                    requirement={each}
                    obstacle={obstacleOf(each)}
                    absence={absenceOf(each, absences.value)}
                    onEdit={onEdit && (() => onEdit(each))}
                    canUpdatePlan={!!plan.meta.current_user_can_update}
                  />
                ) : (
                  <EquipmentRow
                    key={each.clientId}
                    requirement={each}
                    obstacle={obstacleOf(each)}
                    absence={absenceOf(each, absences.value)}
                    onEdit={onEdit && (() => onEdit(each))}
                  />
                ),
              )}
            </List>
          )
        }
      </LoadedItems>
    </>
  );
});
