import type { IconName } from '@ui/icons/icon-registry';

interface StatusIcon {
  icon: IconName;
  isSolid: boolean;
}

const STATUS_ICONS = new Map<string | null | undefined, StatusIcon>([
  ['editing', { icon: 'square-dashed', isSolid: false }],
  ['submitted', { icon: 'square-ellipsis', isSolid: true }],
  ['approved', { icon: 'square', isSolid: true }],
  ['complete', { icon: 'check-square', isSolid: true }],
  ['rejected', { icon: 'square-left', isSolid: false }],
  ['scrapped', { icon: 'times-square', isSolid: false }],
  ['cancelled', { icon: 'times-square', isSolid: false }],
  ['ready_for_work', { icon: 'play', isSolid: false }],
  ['in_progress', { icon: 'ellipsis-h', isSolid: true }],
  ['on_hold', { icon: 'pause', isSolid: false }],
  ['in_verification', { icon: 'question-square', isSolid: true }],
]);

export function getIconForStatus(status: string | null | undefined): StatusIcon {
  return STATUS_ICONS.get(status) ?? { icon: 'square', isSolid: false };
}
