import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { trySave } from '@data/persistence/try-save';
import type { Query } from '@data/server/query';
import { SessionUser } from '@session/user/session-user';
import { CardBody } from '@ui/cards/card';
import { MultiSelect } from '@ui/selects/multi-select';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { machineLabel } from './line-item-selects';
import type { TimeSheetForm } from './time-sheet-form';

type Machine = RecordOf<'equipment-requirement'>;

const LINK_QUERY = { include: 'labor-requirement,labor-requirement.equipment-requirements' } satisfies Query;

interface Props {
  sheet: TimeSheetForm;
  requirement: RecordOf<'crew-requirement'>;
}

/** Links a laborer with the machines that they ran, from either side. Each change is saved at once. */
export const CrewLinks = observer(function CrewLinks({ sheet, requirement }: Props) {
  const { isMemberOfBranch, membershipOptions } = useService(SessionUser);
  const plan = requirement.jobProductionPlan;
  const linkTask = useTask(function* (machines: readonly Machine[], laborRequirementId: string | null): Flow {
    const formerIds = operated.map(({ id }) => id);

    if (yield* trySave(machines, { laborRequirementId }, LINK_QUERY)) sheet.followMachine(formerIds);
  });

  const mayLink =
    isMemberOfBranch || membershipOptions.hasAccessToAnyBroker || membershipOptions.hasAccessToAnyCustomer;

  if (!plan || !mayLink || plan.equipmentRequirements.length === 0) return null;

  const machines = plan.equipmentRequirements;
  const operated = machines.filter(({ laborRequirementId }) => laborRequirementId === requirement.id);

  function setMachines(ids: readonly string[]) {
    linkTask.start(
      machines.filter((machine) => ids.includes(machine.id) && !operated.includes(machine)),
      requirement.id,
    );
    linkTask.start(
      operated.filter(({ id }) => !ids.includes(id)),
      null,
    );
  }

  return (
    <CardBody>
      {requirement.isA('equipment-requirement') ? (
        <Select<string>
          label="Operator"
          isClearable
          isDisabled={linkTask.isRunning}
          options={idOptions(
            plan.laborRequirements,
            ({ resource, classificationName }) => resource?.nickname ?? classificationName,
          )}
          value={requirement.laborRequirementId}
          onChange={(id) => linkTask.start([requirement], id)}
        />
      ) : (
        <MultiSelect<string>
          label="Operates"
          isDisabled={linkTask.isRunning}
          options={idOptions(machines, machineLabel)}
          value={operated.map(({ id }) => id)}
          onChange={setMachines}
        />
      )}
    </CardBody>
  );
});
