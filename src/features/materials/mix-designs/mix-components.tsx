import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { formatNumber } from '@lib/numbers/format-number';
import { formatQuantity } from '@lib/numbers/format-quantity';
import type { MaterialMixDesign } from '@records/materials/material-mix-design';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { createMatch, loadDesign, type MixDesignQuestion } from './mix-design-match';

type Component = MaterialMixDesign['components'][number];

interface Props {
  design: MaterialMixDesign;
  /** The sites and the time for which the mix is needed. With them, a component that is itself a mix also shows its recipe. */
  match?: Omit<MixDesignQuestion, 'materialTypeId'>;
}

const SHARE = { format: '0.0%' };

/** A design's recipe: each component with its quantity and its share. */
export const MixComponents = observer(function MixComponents({ design, match }: Props) {
  const loaded = useComputedTask(design.mix, function* () {
    yield* design.waitForMaterialTypeLoadingCompletionTask.perform();
    return design.components;
  });

  return (
    <Loaded from={loaded}>
      {(components) => (
        <ul aria-label="Components" className="divide-y">
          {components.map((component) => (
            <ComponentRow key={component.materialTypeId} {...{ component, match }} />
          ))}
        </ul>
      )}
    </Loaded>
  );
});

const ComponentRow = observer(function ComponentRow({
  component,
  match,
}: Pick<Props, 'match'> & { component: Component }) {
  const store = useService(Store);

  const subMix = useComputedTask(
    match && { ...match, materialTypeId: component.materialTypeId },
    function* (question) {
      if (!question) return undefined;

      const type = yield* store.find('material-type', question.materialTypeId, {
        include: 'material-mix-designs,material-supplier',
      });
      if (!type.hasMaterialSupplier || (yield* type.load('materialMixDesigns')).length === 0)
        return undefined;

      const subMatch = createMatch(store, question);
      const [first] = (yield* trySave(subMatch)) ? subMatch.materialMixDesignsDetails : [];

      return first && (yield* loadDesign(store, String(first.id)));
    },
  );

  return (
    <li className="py-1.5">
      <div className="flex gap-3 tabular-nums">
        <span className="min-w-0 flex-1 truncate">
          {component.materialType?.displayName ?? 'Unknown material'}
        </span>
        <span className="text-ink-muted">{formatQuantity(component.quantity)}</span>
        <span className="w-14 text-right font-medium">{formatNumber(component.percentage, SHARE)}</span>
      </div>

      {subMix.value && (
        <p className="text-xs text-ink-muted">
          {subMix.value.components
            .map(
              ({ materialType, percentage }) =>
                `${formatNumber(percentage, SHARE)} ${materialType?.displayName ?? 'Unknown material'}`,
            )
            .join(', ')}
        </p>
      )}
    </li>
  );
});
