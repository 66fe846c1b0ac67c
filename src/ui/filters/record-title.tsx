import type { RecordName } from '@core/store/record-types';
import { useRecord } from '@data/loading/use-record';
import { observer } from 'mobx-react-lite';

interface Props {
  model: RecordName;
  attribute: string;
  /** With "none" or "null", the list shows only rows without such a record. */
  id: string;
}

export const RecordTitle = observer(function RecordTitle({ model, attribute, id }: Props) {
  const isNone = id === 'none' || id === 'null';
  const record: object | null | undefined = useRecord(model, isNone ? null : id);
  const title: unknown = record && Reflect.get(record, attribute);

  if (isNone) return 'None';
  return typeof title === 'string' || typeof title === 'number' ? title : '…';
});
