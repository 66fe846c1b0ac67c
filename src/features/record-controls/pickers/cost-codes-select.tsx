import { useService } from '@core/services/use-service';
import { whyUnable } from '@lib/hauling/who-can-work';
import type { Maybe } from '@lib/values/presence';
import { ProjectCostCodes } from '@records/option-lists/project-cost-codes';
import type { ClearableProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { Select, type SelectProps } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

type Props = ClearableProps<string> &
  Pick<SelectProps<string>, 'blankLabel' | 'selectedLabel'> & {
    projectId: Maybe<string>;
    customerId?: Maybe<string>;
    /** Returns true for the cost codes to offer. */
    only?: (costCodeId: string) => boolean;
  };

/** Chooses a cost code by the description that it has in the project. The value is the cost code's own id. */
export const CostCodesSelect = observer(function CostCodesSelect(props: Props) {
  const { only = () => true } = props;
  const codes = useService(ProjectCostCodes).forProject(props.projectId, props.customerId);

  return (
    <Select<string>
      {...props}
      options={(codes.value ?? []).flatMap(({ costCodeId, costCodeLabel, costCode }) =>
        costCodeId && only(costCodeId)
          ? { value: costCodeId, label: costCodeLabel, description: costCode && whyUnable(costCode) }
          : [],
      )}
      emptyText="The project has no such cost code."
      {...loadingProps(codes)}
      isDisabled={props.isDisabled || codes.isLoading}
      onOpen={codes.retry}
    />
  );
});
