import type { IconSource } from '../icons/icon';
import type { Tone } from '../theme/tone';
import { Btn, type BtnProps } from './btn';

interface BtnToggleProps extends Omit<BtnProps, 'tone'> {
  isActive: boolean;
  activeIcon?: IconSource;
  /** Replaces the label while active: "Certify?" becomes "Certified". */
  activeTitle?: string;
  activeColor?: Tone;
}

/**
 * A button that shows whether a tool or a panel is on. The caller flips `isActive` in `onClick`.
 * What changes only the view is a `Switch`.
 */
export function BtnToggle({
  isActive,
  activeIcon,
  activeTitle,
  activeColor = 'accent',
  ...props
}: BtnToggleProps) {
  const activeLook: BtnProps = {
    variant: 'soft',
    tone: activeColor,
    icon: activeIcon ?? props.icon,
    children: activeTitle ?? props.children,
  };

  return <Btn {...props} {...(isActive && activeLook)} aria-pressed={isActive} />;
}
