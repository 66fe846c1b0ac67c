import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import type { InputProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { ChangeSetOptions, type Choices } from './change-set-options';

interface Source {
  /** Loads the options once, when the select appears. */
  load: (options: ChangeSetOptions) => Choices;
}

function useChoices({ load }: Source) {
  const options = useService(ChangeSetOptions);
  const choices = useComputedTask(null, () => load(options));

  return { ...loadingProps(choices), options: choices.value ?? [] };
}

export const ChoiceSelect = observer(function ChoiceSelect(props: InputProps<string> & Source) {
  return <Select<string> {...props} {...useChoices(props)} />;
});

export const ScopeSelect = observer(function ScopeSelect(
  props: InputProps<readonly string[], string[]> & Source,
) {
  return <MultiSelect<string> {...props} {...useChoices(props)} blankLabel="Any" />;
});
