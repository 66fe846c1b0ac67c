import type { Formatter } from '@features/record-controls/formatters/use-formatters';
import type { Maybe } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import type { Size } from '@ui/theme/size';
import { observer } from 'mobx-react-lite';

interface Props {
  organizationFormatters: readonly Formatter[];
  selectedFormatter: Maybe<Formatter>;
  setSelectedFormatter: (formatter: Formatter) => void;
  size?: Size;
}

/** A button for each formatter, to choose the one of an export. */
export const FormatterOptions = observer(function FormatterOptions(props: Props) {
  const { organizationFormatters, selectedFormatter, setSelectedFormatter, size } = props;

  return (
    <fieldset className="flex min-w-0 flex-wrap gap-2">
      <legend className="mb-1.5 font-medium">Formatter</legend>
      {organizationFormatters.map((formatter) => {
        const isSelected = formatter.id === selectedFormatter?.id;

        return (
          <Btn
            key={formatter.id}
            icon="file-download"
            size={size}
            tone={isSelected ? 'accent' : undefined}
            aria-pressed={isSelected}
            className="max-w-full"
            onClick={() => setSelectedFormatter(formatter)}
          >
            <span className="truncate">{formatter.name}</span>
          </Btn>
        );
      })}
    </fieldset>
  );
});
