import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { saveValidValues, saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { MaterialSitePicker, MaterialTypePicker } from '@features/record-controls/pickers/material-pickers';
import { joinPresent } from '@lib/text/join';
import { Clock } from '@platform/clock/clock';
import type { InventoryEstimate } from '@records/inventory/inventory-estimate';
import { futureProblem } from '@records/validators/hours-rules';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { draftOf } from '@ui/forms/draft';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

const INCLUDE =
  'material-site,material-type,material-supplier,material-type.material-supplier,material-site.material-supplier';

export interface StockOf {
  supplierId: string;
  siteId: string | null;
  typeId: string | null;
  /** The time that the form proposes. Without it, the form proposes now. */
  at?: Date;
}

interface EstimateProps extends StockOf {
  estimate?: InventoryEstimate;
}

class EstimateDraft extends draftOf(
  'inventory-estimate',
  ['materialSiteId', 'materialTypeId', 'estimatedAt', 'amountTons', 'description'],
  {
    from: ({ estimate }: EstimateProps) => estimate,
    defaults: ({ siteId, typeId, at }: EstimateProps, app) => ({
      materialSiteId: siteId,
      materialTypeId: typeId,
      estimatedAt: at ?? app.use(Clock).now(),
      amountTons: 0,
    }),
  },
) {
  readonly isNew = !this.props.estimate;

  readonly validations: Validations = validations(this, () => ({
    materialSiteId: validates.presence(),
    materialTypeId: validates.presence(),
    estimatedAt: validates.presence(),
    amountTons: [validates.presence(), validates.number({ gte: 0 })],
    description: validates.presence(),
  }));

  *save(): Flow {
    const estimate = this.props.estimate ?? this.use(Store).create('inventory-estimate', {});
    yield* saveValidValues(estimate, this.changesTo(estimate), { include: INCLUDE });
  }
}

/** The form in which the user enters how much of a material somebody saw at a site. */
export const EstimateForm = observer(function EstimateForm({
  onDone,
  ...props
}: EstimateProps & { onDone: () => void }) {
  const { timeZoneId } = useService(NavHierarchy);
  const clock = useService(Clock);
  const draft = useViewState(EstimateDraft, props);
  const form = useForm({ model: draft, afterSubmit: onDone });
  const { estimate } = props;

  return (
    <FormDialog
      form={form}
      title={estimate ? 'Edit Estimate' : 'New Estimate'}
      description={joinPresent([estimate?.materialType?.displayName, estimate?.materialSite?.name], ' · ')}
      deletion={estimate && <DeleteBtn model={estimate} label="Delete" size="base" afterDestroy={onDone} />}
      onClose={onDone}
    >
      {draft.isNew && (
        <>
          <MaterialSitePicker {...form.field('materialSiteId')} supplierId={props.supplierId} />
          <MaterialTypePicker {...form.field('materialTypeId')} />
        </>
      )}
      <DateTimeInput
        {...form.field('estimatedAt', { label: 'Seen at' })}
        timeZoneId={timeZoneId}
        workStartAt={null}
        isProposed={draft.isNew}
        warning={futureProblem(draft.estimatedAt, clock.now())}
      />
      <NumberInput {...form.field('amountTons', { label: 'Tons' })} />
      <TextInput {...form.field('description')} />
    </FormDialog>
  );
});

/** The form that asks the server for a forecast of a stock. */
export const ForecastForm = observer(function ForecastForm({
  onDone,
  supplierId,
  siteId,
  typeId,
  at,
}: StockOf & { onDone: () => void }) {
  const store = useService(Store);
  const { timeZoneId } = useService(NavHierarchy);
  const clock = useService(Clock);

  const form = useForm({
    model: useFormValues({
      materialSiteId: siteId,
      materialTypeId: typeId,
      estimateAt: at ?? clock.now(),
    }),
    rules: () => ({
      materialSiteId: validates.presence(),
      materialTypeId: validates.presence(),
      estimateAt: validates.presence(),
    }),
    isNew: true,
    submit: ({ materialSiteId, materialTypeId, estimateAt }) =>
      saveValues(store.create('inventory-change', { materialSiteId, materialTypeId, estimateAt })),
    afterSubmit: onDone,
  });

  return (
    <FormDialog form={form} title="New Forecast" submitLabel="Ask for Forecast" onClose={onDone}>
      <MaterialSitePicker {...form.field('materialSiteId')} supplierId={supplierId} />
      <MaterialTypePicker {...form.field('materialTypeId')} />
      <DateTimeInput
        {...form.field('estimateAt', { label: 'Until' })}
        timeZoneId={timeZoneId}
        isUpperLimit
        isProposed
      />
    </FormDialog>
  );
});
