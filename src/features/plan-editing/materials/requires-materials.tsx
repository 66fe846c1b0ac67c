import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { Switch } from '@ui/inputs/switch';
import { Confirm } from '@ui/overlays/confirm';
import { observer } from 'mobx-react-lite';
import { removeAllMaterials } from './remove-material';

export const RequiresMaterials = observer(function RequiresMaterials({ plan }: PlanEditorProps) {
  const confirm = useService(Confirm);
  const parts = useService(PlanParts);

  function* clearMaterials(): Flow<boolean> {
    // A colleague may have added a material, and the question must count it.
    const { length } = yield* parts.materials(plan.id).reload();
    if (length === 0) return true;

    const segments = yield* orIfFailed(parts.segments(plan.id).load(), []);

    const isConfirmed = yield* confirm.ask({
      title: 'Delete the materials of this plan?',
      message: joinPresent([
        `Switching materials off deletes ${countOf(length, 'material')} from the plan, along with the material sites.`,
        segments.some(({ isProductive }) => isProductive) &&
          'The plan’s segments stay, and still count their tons and trucks. Delete them, or make them pauses.',
      ]),
      confirmLabel: 'Delete Materials',
      isDestructive: true,
    });

    return isConfirmed && (yield* removeAllMaterials(plan));
  }

  const field = useAutosave({
    label: 'Requires materials',
    subject: plan,
    value: !!plan.requiresMaterials,
    *save(requiresMaterials): Flow<boolean> {
      if (!requiresMaterials && !(yield* clearMaterials())) return false;

      yield* saveValues(plan, { requiresMaterials });
      return true;
    },
  });

  return <Switch {...field} hint="Turn it off for a day on which nothing is placed or hauled away." />;
});
