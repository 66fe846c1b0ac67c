import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { formerCostCodeWarning, formerNameWarning } from '@features/plan-editing/materials/plan-material';
import { MaterialSitePicker } from '@features/record-controls/pickers/material-pickers';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { without } from '@lib/lists/membership';
import { joinPresent } from '@lib/text/join';
import { expectedStartAt } from '@records/plans/plan-start';
import { Btn } from '@ui/buttons/btn';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import type { PlanFieldsProps } from './job-production-plan-form';
import { MaterialLine } from './material-line';

export const MaterialLines = observer(function MaterialLines({ form }: PlanFieldsProps) {
  const { model } = form;

  return (
    <>
      {model.materials.map((line) => (
        <MaterialFields key={line.key} form={form} line={line} />
      ))}
      <div>
        <Btn
          size="sm"
          icon="plus"
          onClick={() => (model.materials = [...model.materials, new MaterialLine()])}
        >
          Add Material
        </Btn>
      </div>
    </>
  );
});

const MaterialFields = observer(function MaterialFields({
  form,
  line,
}: PlanFieldsProps & { line: MaterialLine }) {
  const queryAll = useService(QueryAll);
  const store = useService(Store);

  const wanted = {
    materialSites: line.materialSiteId,
    'is-available-at': expectedStartAt(form.model)?.toISOString(),
  };
  const types = useComputedTask(wanted, function* (filter) {
    return filter.materialSites ? yield* queryAll.perform('material-type', { filter, sort: 'name' }) : [];
  });

  const unit = line.unitOfMeasureId
    ? store.peek('unit-of-measure', line.unitOfMeasureId)?.abbreviation
    : 'tons';
  const site = form.fieldOf(line, 'materialSiteId');

  function chooseSite(id: string) {
    if (id !== line.materialSiteId) line.materialTypeId = null;
    site.onChange(id);
  }

  return (
    <div className="grid grid-cols-[1fr_auto] gap-3 rounded-card bg-sunken p-3 sm:grid-cols-[1fr_1fr_9rem_auto]">
      <MaterialSitePicker {...site} onChange={chooseSite} className="max-sm:col-span-2" />
      <RecordPicker
        {...form.fieldOf(line, 'materialTypeId', { label: 'Material' })}
        model="material-type"
        from={types.current}
        labelOf={(type) => type.displayName || type.name}
        only={(type) => !type.isArchived}
        whenNone="This site has no materials yet. The branch adds them on the site’s page “Material Types”."
        isDisabled={!line.materialSiteId || form.isSubmitting}
        warning={joinPresent([
          formerNameWarning(line.saved, line.materialTypeId),
          formerCostCodeWarning(line.saved, line.materialTypeId),
        ])}
        className="max-sm:col-span-2"
      />
      <NumberInput {...form.fieldOf(line, 'quantity')} placeholder="Unknown" suffix={unit} />
      <Btn
        variant="ghost"
        icon="times"
        aria-label="Remove material"
        className="mt-6.5"
        onClick={() => (form.model.materials = without(form.model.materials, line))}
      />
    </div>
  );
});
