import { type ReactNode, useMemo } from 'react';
import { Btn } from '../buttons/btn';
import { BtnWell } from '../buttons/btn-well';
import { Icon, type IconSource } from '../icons/icon';
import { Heading, UnderHeading } from '../layout/heading';
import { LoadingRows } from '../loading/loading-rows';
import { entryAnimation } from '../motion/entry-animation';
import { cn } from '../theme/cn';
import { CARD_SURFACE, type CardLook, InCard } from './card-surface';
import { CardSections, type CardSectionsOptions, useCardSections } from './use-card-sections';

const TEXT_SIZES = { xs: 'text-xs', sm: 'text-sm', base: 'text-base' };

export interface CardProps extends CardSectionsOptions, CardLook {
  title?: ReactNode;
  subtitle?: ReactNode;
  icon?: IconSource;
  /** Badges and small buttons at the end of the header. */
  actions?: ReactNode;
  /** Shows a skeleton in place of the content. */
  isLoading?: boolean;
  /** The card's place in a stack. Later cards appear a moment later. */
  index?: number;
  shouldAnimate?: boolean;
  /** Lets the card only fade in, and not slide down as well. */
  removeTransform?: boolean;
  id?: string;
  className?: string;
  /** Rows, sections and lists reach from edge to edge; put anything else in a `CardBody`. */
  children?: ReactNode;
}

export function Card(props: CardProps) {
  const {
    title,
    subtitle,
    icon,
    actions,
    isLoading,
    index,
    shouldAnimate = true,
    format,
    textAlign,
    size,
    id,
    className,
    children,
  } = props;
  const sections = useCardSections(props);
  const look = useMemo(() => ({ format, textAlign, size }), [format, textAlign, size]);
  const content = isLoading ? <LoadingRows shape="details" count={3} /> : children;

  return (
    <div
      id={id}
      style={entryAnimation('card', index, { from: props.removeTransform ? 0 : undefined })}
      className={cn(
        CARD_SURFACE,
        // Do not print a card that has only an empty state.
        'divide-y print:has-[>[data-empty-state]]:hidden',
        shouldAnimate && 'enter',
        size && TEXT_SIZES[size],
        className,
      )}
    >
      {title && (
        <div className="relative flex min-h-12 break-after-avoid flex-wrap items-center gap-x-3 gap-y-2 px-gutter py-2.5">
          <div className={cn('flex min-w-0 grow items-start gap-2', subtitle && 'basis-32')}>
            {icon && <Icon name={icon} className="mt-0.5 text-ink-subtle" />}
            <div className="min-w-0">
              <Heading className="font-semibold wrap-break-word [&_a]:relative [&_a]:z-1">{title}</Heading>
              {subtitle && <div className="text-xs/5 text-ink-subtle">{subtitle}</div>}
            </div>
          </div>

          <BtnWell size="sm" className="print:flex">
            {actions}
            {sections.count > 1 && !props.hidesToggleAll && (
              <Btn
                variant="ghost"
                icon={sections.areAllOpen ? 'chevrons-down-up' : 'chevrons-up-down'}
                aria-label={sections.areAllOpen ? 'Collapse all' : 'Expand all'}
                onClick={sections.toggleSections}
              />
            )}
          </BtnWell>
        </div>
      )}

      <InCard value={look}>
        <CardSections value={sections}>
          {title ? <UnderHeading>{content}</UnderHeading> : content}
        </CardSections>
      </InCard>
    </div>
  );
}

export function CardBody({ className, children }: { className?: string; children: ReactNode }) {
  return (
    <div className={cn('p-gutter touch:*:data-inline:first:-mt-2 touch:*:data-inline:last:-mb-2', className)}>
      {children}
    </div>
  );
}

export function CardSubheading({ title }: { title: ReactNode }) {
  return (
    <Heading className="bg-sunken/60 px-gutter py-2 text-xs font-medium text-ink-muted">{title}</Heading>
  );
}
