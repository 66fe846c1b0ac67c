import { BtnToggle } from '@ui/buttons/btn-toggle';
import { MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import type { Board } from '../board';
import { useBoard } from '../board-context';

function toolsOf({ plans, bulkMove }: Board) {
  return [
    { label: 'Templates', icon: 'layers', isActive: plans.isShowingTemplates, toggle: plans.toggleTemplates },
    {
      label: 'Select',
      icon: 'check-square',
      isActive: plans.isBulkChanging,
      toggle: plans.toggleBulkChanging,
    },
    { label: 'Move All', icon: 'arrow-right', isActive: bulkMove.isMovingPlans, toggle: bulkMove.toggle },
  ] as const;
}

export const ToolButtons = observer(function ToolButtons() {
  return toolsOf(useBoard()).map(({ label, icon, isActive, toggle }) => (
    <BtnToggle key={label} icon={icon} isActive={isActive} onClick={toggle}>
      {label}
    </BtnToggle>
  ));
});

export const ToolMenuItems = observer(function ToolMenuItems() {
  return toolsOf(useBoard()).map(({ label, icon, isActive, toggle }) => (
    <MenuItem key={label} icon={icon} aside={isActive ? 'On' : undefined} onClick={toggle}>
      {label}
    </MenuItem>
  ));
});
