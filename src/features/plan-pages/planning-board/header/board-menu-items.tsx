import { useService } from '@core/services/use-service';
import { DuplicationDefaults } from '@features/plans/duplication/duplication-defaults';
import { planListLink } from '@features/plans/navigation/day-links';
import { MenuItem, MenuSection } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';

const COPY_SETTINGS = [
  ['copyLaborRequirementsResource', 'Assigned crew members'],
  ['copyEquipmentRequirementsResource', 'Assigned equipment'],
] as const;

export const BoardMenuItems = observer(function BoardMenuItems({ onReload }: { onReload: () => void }) {
  const { plans, lineups } = useBoard();
  const defaults = useService(DuplicationDefaults);
  const { startOn, endOn } = plans.dateRange;

  return (
    <>
      <MenuItem icon="refresh" onClick={onReload}>
        Reload
      </MenuItem>
      <MenuItem icon="job-production-plan" link={planListLink(startOn, endOn)}>
        Show as List
      </MenuItem>
      <MenuItem icon="filter" onClick={() => (plans.isShowingFilters = !plans.isShowingFilters)}>
        {plans.isShowingFilters ? 'Hide Filters' : 'Show Filters'}
      </MenuItem>
      <MenuItem icon="lineup" onClick={() => (lineups.isShowingAllLineups = !lineups.isShowingAllLineups)}>
        {lineups.isShowingAllLineups ? 'Hide Lineups' : 'Show Lineups'}
      </MenuItem>

      <MenuSection title="Copies keep">
        {COPY_SETTINGS.map(([setting, label]) => (
          <MenuItem
            key={setting}
            aside={defaults.isOn(setting) ? 'Yes' : 'No'}
            onClick={() => defaults.toggle(setting)}
          >
            {label}
          </MenuItem>
        ))}
      </MenuSection>
    </>
  );
});
