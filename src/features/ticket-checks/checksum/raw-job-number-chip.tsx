import { Badge } from '@ui/badges/badge';

interface Props {
  rawJobNumber: string;
  allRawJobNumbers: readonly string[];
}

/**
 * Shows a job number as a ticket's scale wrote it. It is red if two jobs use the same number, because its tickets then match
 * neither.
 */
export function RawJobNumberChip({ rawJobNumber, allRawJobNumbers }: Props) {
  const isRepeated = allRawJobNumbers.filter((number) => number === rawJobNumber).length > 1;

  return (
    <Badge tone={isRepeated ? 'red' : 'green'}>
      {isRepeated && <span className="sr-only">Used more than once: </span>}
      {rawJobNumber}
    </Badge>
  );
}
