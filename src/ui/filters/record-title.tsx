import type { RecordName } from '@core/store/record-types';
import { useFoundRecord } from '@data/loading/use-found-record';
import { observer } from 'mobx-react-lite';

interface Props {
  model: RecordName;
  attribute: string;
  /** With "none" or "null", the list shows only rows without such a record. */
  id: string;
}

export const RecordTitle = observer(function RecordTitle({ model, attribute, id }: Props) {
  const isNone = id === 'none' || id === 'null';
  const { record, isMissing } = useFoundRecord(model, isNone ? null : id);
  const title: unknown = record && Reflect.get(record, attribute);

  if (isNone) return 'None';
  if (isMissing) return 'Not available';
  return typeof title === 'string' || typeof title === 'number' ? title : '…';
});
