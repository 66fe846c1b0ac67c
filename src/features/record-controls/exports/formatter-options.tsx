import type { Formatter } from '@features/record-controls/formatters/use-formatters';
import type { Maybe } from '@lib/values/presence';
import { RadioGroup } from '@ui/inputs/radio-group';
import { observer } from 'mobx-react-lite';

interface Props {
  organizationFormatters: readonly Formatter[];
  selectedFormatter: Maybe<Formatter>;
  setSelectedFormatter: (formatter: Formatter) => void;
}

/** Chooses the formatter that makes the file. */
export const FormatterOptions = observer(function FormatterOptions(props: Props) {
  const { organizationFormatters, selectedFormatter, setSelectedFormatter } = props;

  return (
    <RadioGroup
      label="Kind of file"
      hint={!selectedFormatter && 'Choose one to create the file.'}
      options={organizationFormatters.map((formatter) => ({ value: formatter, label: formatter.name }))}
      value={selectedFormatter}
      onChange={setSelectedFormatter}
    />
  );
});
