import { useNavigate } from '@core/router/use-route';
import { useTask } from '@core/views/use-task';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { observer } from 'mobx-react-lite';
import { pageOfResource, type Resource, resourceName } from './resource';

export const ResourcePageBtn = observer(function ResourcePageBtn({ resource }: { resource: Resource }) {
  const navigate = useNavigate();

  const transitionToResourceTask = useTask(function* () {
    const { to, params } = yield* pageOfResource(resource);
    navigate(to, { params });
  });

  return (
    <ClickTaskButton
      variant="ghost"
      aria-label={`Open ${resourceName(resource)}`}
      onClick={() => transitionToResourceTask.perform()}
    >
      Open
    </ClickTaskButton>
  );
});
