import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { Switch } from '@ui/inputs/switch';
import { observer } from 'mobx-react-lite';
import { setRequiresTrucking } from './trucking-switch';

export const RequiresTrucking = observer(function RequiresTrucking({ plan }: PlanEditorProps) {
  const field = useAutosave({
    label: 'Requires trucking',
    subject: plan,
    value: plan.requiresTrucking,
    save: (isOn) => setRequiresTrucking(plan, isOn),
  });

  return <Switch {...field} hint="Turn it off for a day of crew work only." />;
});
