import { useViewState } from '@core/views/use-view-state';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { ServiceTypeUnitOfMeasurePicker } from '@features/record-controls/pickers/classification-pickers';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { FormGrid } from '@ui/forms/form-section';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { BillableUnits } from './billable-units';
import { ExcludeFromInvoicesToggle } from './exclude-from-invoices-toggle';

export const BillableUnitsCard = observer(function BillableUnitsCard({ plan }: PlanEditorProps) {
  const state = useViewState(BillableUnits, { plan });
  const units = state.units.value ?? [];
  const cohorts = state.cohorts.value ?? [];

  const offeredCohorts = (state.cohortsOfCustomer.value ?? []).filter(
    ({ id, isActive }) => isActive && !cohorts.some((link) => link.serviceTypeUnitOfMeasureCohortId === id),
  );

  return (
    <Card title="Service types" subtitle="The units in which the hauling is billed." shouldAnimate={false}>
      <LoadedList
        aria-label="Service types"
        from={state.units}
        empty={{ title: 'No service types yet', isCompact: true }}
      >
        {(link) => (
          <ListItem
            title={link.name}
            actions={
              <>
                <ExcludeFromInvoicesToggle link={link} />
                <Btn
                  variant="ghost"
                  icon="times"
                  aria-label={`Remove ${link.name}`}
                  onClick={() => state.removeUnitTask.start(link)}
                />
              </>
            }
          />
        )}
      </LoadedList>

      {cohorts.length > 0 && (
        <List aria-label="Groups of units">
          {cohorts.map((link) => (
            <ListItem
              key={link.id}
              icon="layers"
              title={link.serviceTypeUnitOfMeasureCohort?.name}
              actions={
                <Btn variant="ghost" onClick={() => state.removeCohortTask.start(link)}>
                  Remove Group
                </Btn>
              }
            />
          ))}
        </List>
      )}

      <CardBody>
        <FormGrid>
          <ServiceTypeUnitOfMeasurePicker
            label="Add a service type"
            isLabelHidden
            blankLabel="Add a service type"
            only={(unit) =>
              !!unit.userCanAssign &&
              !unit.isDisallowed &&
              !units.some((link) => link.serviceTypeUnitOfMeasureId === unit.id)
            }
            value={null}
            onChange={(id: string) => state.addUnitTask.start(id)}
          />
          {(offeredCohorts.length > 0 || state.cohortsOfCustomer.errors.length > 0) && (
            <Select<string>
              label="Add a group of units"
              isLabelHidden
              blankLabel="Add a group of units"
              options={idOptions(offeredCohorts, 'name')}
              {...loadingProps(state.cohortsOfCustomer)}
              isDisabled={state.addCohortTask.isRunning}
              value={null}
              onChange={state.addCohortTask.start}
            />
          )}
        </FormGrid>
      </CardBody>
    </Card>
  );
});
