import type { RecordOf } from '@core/store/record-types';
import { without } from '@lib/lists/membership';
import type { Maybe } from '@lib/values/presence';

type Attachment = RecordOf<'file-attachment'>;

/** Takes a file off its record, but does not delete it on the server. Returns `links` without the first one to this file. */
export function removeAttachment<Link extends { fileAttachment: Maybe<{ id: string }> }>(
  owner: { fileAttachments: readonly Attachment[] },
  links: readonly Link[],
  attachment: Attachment,
): Link[] {
  owner.fileAttachments = without(owner.fileAttachments, attachment);

  const removed = links.find((link) => link.fileAttachment?.id === attachment.id);
  return links.filter((link) => link !== removed);
}
