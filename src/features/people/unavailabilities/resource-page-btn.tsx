import { useNavigate } from '@core/router/use-route';
import { useTask } from '@core/views/use-task';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { observer } from 'mobx-react-lite';
import { pageOfResource, type Resource, resourceName } from './resource';

export const ResourcePageBtn = observer(function ResourcePageBtn({ resource }: { resource: Resource }) {
  const openTask = useOpenResourceTask();

  return (
    <ClickTaskButton
      variant="ghost"
      aria-label={`Open ${resourceName(resource)}`}
      onClick={() => openTask.perform(resource)}
    >
      Open
    </ClickTaskButton>
  );
});

/** Opens the page of a person, machine or vehicle. Its address depends on the owner. */
export function useOpenResourceTask() {
  const navigate = useNavigate();

  return useTask({ policy: 'drop' }, function* (resource: Resource) {
    const { to, params } = yield* pageOfResource(resource);
    navigate(to, { params });
  });
}
