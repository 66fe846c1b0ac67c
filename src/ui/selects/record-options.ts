import { type Option, readText, type TextOf } from './option';

/** Records (or any objects) to choose from, and how each of them reads. */
export interface RecordChoices<Item> {
  records: readonly Item[];
  labelOf: TextOf<NoInfer<Item>>;
  descriptionOf?: TextOf<NoInfer<Item>>;
}

export function recordOptions<Item>(choices: RecordChoices<Item>): Option<Item>[] {
  const { records, labelOf, descriptionOf } = choices;

  return records.map((item) => ({
    value: item,
    label: readText(item, labelOf),
    isName: true,
    description: descriptionOf && readText(item, descriptionOf),
  }));
}
