import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { paletteColor } from '@lib/colors/palette';
import { colorForStatus } from '@lib/colors/status-colors';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { Confirm } from '@ui/overlays/confirm';
import { observer } from 'mobx-react-lite';
import type { ChartTickets } from '../editing/chart-tickets';
import type { PseudoTransaction } from '../editing/pseudo-transaction';
import { type Frame, ROW_HEIGHT } from '../frame';
import { asButton } from './bar';
import { HaloText, TimeHandle } from './time-handle';
import { TRACK_COLORS, type LayerProps } from './track-layer';

interface TicketsProps extends LayerProps {
  tickets: ChartTickets;
}

const heightOf = ({ tickets, frame }: TicketsProps, siteId: Maybe<string>) => {
  const miles = tickets.distanceOf(siteId);
  return miles === undefined ? 0 : frame.yScale(miles);
};

const invalidateAreaTop = ({ rowAt }: Frame) => rowAt(0) - ROW_HEIGHT / 2;

/** Draws each ticket at its time, and at the distance of its plant. */
export const TicketsLayer = observer(function TicketsLayer(props: TicketsProps) {
  const { tickets, frame } = props;

  return (
    <g>
      <UnticketedVisits {...props} />
      <InvalidateArea {...props} />

      {tickets.oneClickFragments.map(({ at, materialSiteId }) => (
        <circle
          key={Number(at)}
          cx={frame.xScale(at)}
          cy={heightOf(props, materialSiteId)}
          r={9}
          fill="none"
          strokeDasharray="3 3"
          className="animate-pulse stroke-ink"
        />
      ))}
      {tickets.pseudoTransactions.map((dot) => (
        <TicketDot key={dot.record.clientId} {...props} dot={dot} />
      ))}
    </g>
  );
});

const TicketDot = observer(function TicketDot(props: TicketsProps & { dot: PseudoTransaction }) {
  const { chart, frame, tickets, dot } = props;
  const { record: ticket } = dot;
  const confirm = useService(Confirm);
  const label = joinPresent(['Ticket', ticket.ticketNumber], ' ');

  const askToInvalidateTask = useTask({ policy: 'drop' }, function* () {
    if (
      yield* confirm.ask({ title: `Invalidate ${label}?`, confirmLabel: 'Invalidate', isDestructive: true })
    )
      dot.invalidateTransactionTask.start();
  });

  const at = dot.timeOf('transactionAt');
  if (!at) return null;

  const y = heightOf(props, ticket.materialSiteId);
  const isSelected = ticket === tickets.selectedTicket;
  const select = () => (tickets.clickedTicket = isSelected ? null : ticket);

  // A ticket that the driver made is a diamond. A ticket from a plant is a circle.
  const shape = (
    <rect
      x={-6}
      y={-6}
      width={12}
      height={12}
      rx={dot.isUserSourced ? 2 : 6}
      transform={`rotate(45) scale(${isSelected ? 1.35 : 1})`}
      fill={paletteColor(colorForStatus(ticket.status))}
      strokeWidth={2}
      className={isSelected ? 'stroke-ink' : 'stroke-surface'}
    />
  );

  if (chart.props.isReadOnly || !dot.isMovable) {
    const name = `${label}, ${frame.formatTime(at)}`;

    return (
      <g {...asButton(name, select)} transform={`translate(${frame.xScale(at)} ${y})`}>
        <title>{name}</title>
        {shape}
      </g>
    );
  }

  function release(then: () => void) {
    tickets.dotBeingDragged = null;
    tickets.isOverInvalidateArea = false;
    tickets.lastMoved = dot;
    then();
  }

  return (
    <TimeHandle
      {...{ frame, label, at, y }}
      isMoved={!!dot.moved}
      onMove={(time, pointerY) => {
        dot.move('transactionAt', time);
        tickets.dotBeingDragged = dot;
        tickets.isOverInvalidateArea =
          pointerY !== undefined && pointerY >= invalidateAreaTop(frame) && pointerY <= frame.plot.height;
      }}
      onDrop={() =>
        release((tickets.isOverInvalidateArea ? dot.invalidateTransactionTask : dot.saveTask).start)
      }
      onCancel={() => release(() => dot.reset())}
      onClick={select}
      onDelete={askToInvalidateTask.start}
    >
      {shape}
    </TimeHandle>
  );
});

/** While the user drags a ticket, this area covers the rows below the track. A ticket that is dropped there is invalidated. */
const InvalidateArea = observer(function InvalidateArea({ tickets, frame }: TicketsProps) {
  if (!tickets.dotBeingDragged) return null;

  const y = invalidateAreaTop(frame);
  const area = { y, width: frame.plot.width, height: frame.plot.height - y, rx: 6 };
  const red = paletteColor('red');

  return (
    <g className="pointer-events-none">
      <rect {...area} className="fill-surface" />
      <rect
        {...area}
        fill={red}
        fillOpacity={tickets.isOverInvalidateArea ? 0.3 : 0.08}
        stroke={red}
        strokeDasharray="4 4"
      />
      <HaloText x={area.width / 2} y={y + area.height / 2 + 4}>
        Drop here to invalidate the ticket
      </HaloText>
    </g>
  );
});

/**
 * Marks the plant visits without a ticket. A line leads to the ticket that probably belongs to the visit. In one-click mode, a
 * click on a visit creates a ticket.
 */
const UnticketedVisits = observer(function UnticketedVisits(props: TicketsProps) {
  const { tickets, frame } = props;
  const pair = tickets.selectedMaterialTypeSitePair;
  const stroke = paletteColor(TRACK_COLORS.materialSite);

  return tickets.unticketedVisits.map(({ materialSite, startAt, endAt, likelyTicket }) => {
    const [x, y] = [frame.xScale(endAt), heightOf(props, materialSite.id)];
    const ticketX = likelyTicket?.transactionAt && frame.xScale(likelyTicket.transactionAt);
    const isOffered = pair?.materialSite === materialSite && !tickets.createMaterialTransactionTask.isRunning;

    return (
      <g key={`${materialSite.id} ${Number(startAt)}`} stroke={stroke} fill="none">
        {ticketX != null && (
          <path d={`M${x} ${y}Q${(x + ticketX) / 2} ${y - 24} ${ticketX} ${y}`} strokeDasharray="3 3" />
        )}
        {isOffered && (
          <g
            {...asButton(`Add a ticket at ${frame.formatTime(endAt)}`, () =>
              tickets.createMaterialTransactionTask.start(pair, endAt),
            )}
            transform={`translate(${x} ${y})`}
            strokeWidth={1.5}
          >
            <circle r={10} className="fill-surface" />
            <path d="M-5 0H5M0 -5V5" />
          </g>
        )}
      </g>
    );
  });
});
