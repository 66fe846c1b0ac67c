import { whyOutdated } from '@features/equipment/dispatching/outdated-move';
import type { Movement } from '@features/plan-editing/movements/equipment-movement-requirement-form';
import { observer } from 'mobx-react-lite';

export const Outdated = observer(function Outdated({ movement }: { movement: Movement }) {
  const reason = whyOutdated(movement);

  return (
    reason && (
      <p data-tone="red" className="font-medium wrap-anywhere text-tone-ink">
        {reason}
      </p>
    )
  );
});
