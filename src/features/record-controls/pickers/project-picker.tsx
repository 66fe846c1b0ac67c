import { useService } from '@core/services/use-service';
import { ProjectOptions } from '@records/option-lists/project-options';
import { observer } from 'mobx-react-lite';
import { type PickerProps, RecordPicker } from './record-picker';
import { type InBranch, useBranchId } from './use-branch-id';

export const ProjectPicker = observer(function ProjectPicker(props: PickerProps<'project'> & InBranch) {
  const options = useService(ProjectOptions);
  const branchId = useBranchId(props);

  return (
    <RecordPicker
      {...props}
      model="project"
      from={options.forBranch(branchId)}
      labelOf="name"
      descriptionOf="number"
      search={{ query: (q) => options.search({ broker: branchId, q }), pause: 300 }}
    />
  );
});
