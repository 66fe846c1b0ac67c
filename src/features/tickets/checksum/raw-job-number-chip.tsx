import { Badge } from '@ui/badges/badge';

interface Props {
  rawJobNumber: string;
  allRawJobNumbers: readonly string[];
}

/** A job number as a ticket's scale wrote it. One that occurs twice cannot be matched to a job, and is red. */
export function RawJobNumberChip({ rawJobNumber, allRawJobNumbers }: Props) {
  const isRepeated = allRawJobNumbers.filter((number) => number === rawJobNumber).length > 1;

  return (
    <Badge tone={isRepeated ? 'red' : 'green'}>
      {isRepeated && <span className="sr-only">Used more than once: </span>}
      {rawJobNumber}
    </Badge>
  );
}
