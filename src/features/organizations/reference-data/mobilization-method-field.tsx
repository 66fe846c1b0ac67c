import { useService } from '@core/services/use-service';
import { formatKey } from '@lib/labels/key-labels';
import type { Maybe } from '@lib/values/presence';
import { MobilizationMethods } from '@records/equipment/mobilization-methods';
import type { BoundField } from '@ui/forms/bound-field';
import type { ReferenceField } from '@ui/reference-lists/reference-list';
import { loadingProps } from '@ui/selects/loading-props';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

const MobilizationMethodSelect = observer(function MobilizationMethodSelect(
  props: BoundField<Maybe<string>>,
) {
  const { options, metadata } = useService(MobilizationMethods);

  return (
    <Select
      {...props}
      hint="How it gets to a job site."
      options={keyOptions(options)}
      selectedLabel={formatKey(props.value)}
      {...loadingProps(metadata)}
      isClearable
    />
  );
});

export const mobilizationMethodField: ReferenceField<Maybe<string>> = {
  label: 'Mobilization Method',
  align: 'center',
  input: (props) => <MobilizationMethodSelect {...props} />,
  show: (method) => formatKey(method),
};
