import { useService } from '@core/services/use-service';
import { canWork } from '@lib/hauling/who-can-work';
import { ProjectOptions } from '@records/option-lists/project-options';
import { observer } from 'mobx-react-lite';
import { type PickerProps, RecordPicker } from './record-picker';
import { type InBranch, useBranchId } from './use-branch-id';

type Props = PickerProps<'project'> & InBranch & { isActiveOnly?: boolean };

export const ProjectPicker = observer(function ProjectPicker(props: Props) {
  const options = useService(ProjectOptions);
  const branchId = useBranchId(props);

  const source = props.isActiveOnly
    ? { from: options.activeInBranch(branchId), only: canWork }
    : {
        from: options.forBranch(branchId),
        search: { query: (q: string) => options.search({ broker: branchId, q }), pause: 300 },
      };

  return <RecordPicker {...props} model="project" {...source} labelOf="name" descriptionOf="number" />;
});
