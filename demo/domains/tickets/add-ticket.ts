import type { Row, Rows, Values } from '@demo/database/row';

const TON = 2;
const LBS_PER_TON = 2000;
const TARE_LBS = 28_400;

export interface Load {
  at: string;
  tons: number;
  ticketNumber: number;
  status: string;
  materialSite: Row;
  materialType: Row;
}

/** The record that a supplier's scale sends for a load. */
export function addRawTicket(
  db: Rows,
  load: Load,
  sale: { jobNumber: string; buyer: string; truck: string },
): Row {
  return db.add('raw-material-transactions', {
    'ticket-job-number': sale.jobNumber,
    'sales-customer-id': sale.buyer,
    'raw-data': {
      ticket_job_number: sale.jobNumber,
      buyer_name: sale.buyer,
      truck_id: sale.truck,
      material_id: load.materialType.text('external-material-type-id'),
      material_description: load.materialType.text('name'),
      units_sold: load.tons.toFixed(2),
    },
  });
}

export function addTicket(db: Rows, load: Load, values: Values): Row {
  const netLbs = Math.round(load.tons * LBS_PER_TON);

  const ticket = db.add('material-transactions', {
    status: load.status,
    'ticket-number': String(load.ticketNumber),
    'transaction-at': load.at,
    // The time when the truck really left. It stays when the ticket's time is corrected, and the truck's track follows from it.
    '_loaded-at': load.at,
    'created-at': load.at,
    'updated-at': load.at,
    'tare-weight-lbs': TARE_LBS,
    'net-weight-lbs': netLbs,
    'gross-weight-lbs': TARE_LBS + netLbs,
    'material-type': load.materialType,
    'material-site': load.materialSite,
    'material-supplier': load.materialSite.one('material-supplier'),
    'material-mix-design': load.materialType.many('material-mix-designs')[0],
    ...values,
  });

  db.add('material-unit-of-measure-quantities', {
    'material-transaction': ticket,
    'unit-of-measure': TON,
    quantity: load.tons,
  });
  db.add('material-transaction-status-changes', {
    'material-transaction': ticket,
    status: load.status,
    'changed-at': load.at,
    comment: load.status === 'accepted' ? 'Automatically accepted' : null,
  });

  return ticket;
}
