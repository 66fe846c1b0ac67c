import { waitUntil } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { LocationPicker } from '@features/plan-editing/locations/location-picker';
import { Btn } from '@ui/buttons/btn';
import type { FormController } from '@ui/forms/form-controller';
import { FormGrid } from '@ui/forms/form-section';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { Tabs } from '@ui/navigation/tabs';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { SegmentForm } from '../segment-form';
import { CycleTimeComparison } from './cycle-time-comparison';
import { SegmentRoutes } from './segment-routes';

interface Props {
  form: FormController<SegmentForm>;
}

const HAUL_TABS = [
  { id: 'cycle', label: 'Truck cycle' },
  { id: 'routes', label: 'Routes' },
  { id: 'observed', label: 'Observed cycles' },
] as const;

const START_SITE_KINDS = [
  { value: 'material_site', label: 'Material site' },
  { value: 'job_site', label: 'Job site' },
] as const;

/** The fields for the trucks' round between the job and the material site. */
export const HaulFields = observer(function HaulFields({ form }: Props) {
  const { origin, materialSite } = form.model;
  const [tab, setTab] = useState<(typeof HAUL_TABS)[number]['id']>('cycle');

  if (!origin || !materialSite) return <CycleFields form={form} />;

  return (
    <Tabs aria-label="Haul" tabs={HAUL_TABS} selected={tab} onSelect={setTab}>
      {tab === 'cycle' && <CycleFields form={form} />}
      {tab === 'routes' && (
        <SegmentRoutes {...form.field('selectedGoogleRoute')} job={origin} site={materialSite} />
      )}
      {tab === 'observed' && <CycleTimeComparison form={form.model} />}
    </Tabs>
  );
});

const CycleFields = observer(function CycleFields({ form }: Props) {
  const { model } = form;
  const { plan } = model;

  const isHaul = (haul: Pick<SegmentForm, 'origin' | 'materialSite'>) =>
    model.origin === haul.origin && model.materialSite === haul.materialSite;

  /** Estimates the driving minutes. If there is no route, this returns the two places, so that the form can say so. */
  const estimateTask = useTask({ policy: 'drop' }, function* () {
    const { origin, materialSite, drivingMinutesPerCycle } = model;
    const haul = { origin, materialSite };
    const minutes = yield* model.getEstimatedDrivingMinutesPerCycleTask.perform();
    if (!minutes) return haul;

    if (isHaul(haul) && model.drivingMinutesPerCycle === drivingMinutesPerCycle)
      model.drivingMinutesPerCycle = minutes;
    return null;
  });
  const unroutable = estimateTask.lastValue;

  function estimate() {
    estimateTask.start();
    form.waitFor(waitUntil(() => estimateTask.isIdle));
  }

  const inherited = (value: number | null | undefined) => (value == null ? undefined : `${value} (plan)`);

  return (
    <FormGrid columns={3}>
      <div className="flex flex-col items-start gap-1">
        <NumberInput
          {...form.field('drivingMinutesPerCycle', { label: 'Driving, both ways' })}
          className="w-full"
          suffix="min"
          placeholder={inherited(plan.drivingMinutesPerCycle)}
          warning={
            unroutable && isHaul(unroutable)
              ? 'No route was found.'
              : model.keepsFormerDrivingMinutes
                ? 'The same as for the former site.'
                : undefined
          }
        />
        <Btn
          variant="ghost"
          size="xs"
          icon="route"
          isDisabled={!model.materialSite}
          isPending={estimateTask.isRunning}
          onClick={estimate}
        >
          Estimate
        </Btn>
      </div>
      <NumberInput
        {...form.field('materialSiteMinutesPerCycle', { label: 'At the material site' })}
        suffix="min"
        placeholder={inherited(plan.materialSiteMinutesPerCycle)}
      />
      <NumberInput
        {...form.field('tonsPerCycle', { label: 'Load' })}
        suffix="tons"
        placeholder={inherited(plan.tonsPerCycle)}
      />

      <Select<(typeof START_SITE_KINDS)[number]['value']>
        {...form.field('explicitStartSiteKind', { label: 'Trucks start at' })}
        isClearable
        blankLabel="Automatic"
        options={START_SITE_KINDS}
      />
      <LocationPicker
        {...form.field('jobProductionPlanLocationId', { label: 'Location' })}
        plan={plan}
        segmentId={model.segment?.id}
        onChange={(id) => model.setLocationId(id)}
      />
      <Checkbox
        {...form.field('isExpectingWeighedTransactions', { label: 'Expect weighed tickets' })}
        className="@2xl:mt-8"
      />
    </FormGrid>
  );
});
