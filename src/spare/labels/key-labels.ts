import { dasherize, humanize } from '@lib/text/casing';

/** Names the field in a validation message: "This field is required" becomes "Start at is required". */
export function errorMessageForAttribute({
  attribute,
  message,
}: {
  attribute: string;
  message: string;
}): string {
  return message.replace('This field', () => humanize(dasherize(attribute)));
}
