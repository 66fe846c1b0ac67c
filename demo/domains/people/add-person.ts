import { COMPANY_TIME_ZONE } from '@demo/database/calendar';
import type { Row, Rows } from '@demo/database/row';

const words = (text: string) => text.trim().split(/\s+/);

// The two lengths share no factor, so no pair comes up twice in the first 1,500 people.
const FIRST_NAMES = words(`
  Marcus Elena Tom Rosa Darnell Keith Ingrid Luis Wendell Priya Hank Yolanda Stan Noor Curtis Bea Andre Gail Emilio
  Russ Tamika Walt Joanne Hector Lena Boyd Marisol Vince Dorothy Isaac Colleen Ramon Faye Otis Nadia Glenn Sofia`);
const LAST_NAMES = words(`
  Albrecht Quintero Dombrowski Pruitt Nakamura Sandoval Hollis Vukovic Beaumont Tillery Ostrander Cisneros Garrity
  Mbeki Lindgren Farrow Zielinski Escobedo Thackeray Rourke Delacroix Haugen Pacheco Winslow Abernathy Kuiper
  Villareal Stroud Novotny Ashby Montalvo Greer Petrakis Lockhart Ybarra Swenson Crowder Banaszak Ferrell Iqbal Tolliver`);

const AREA_CODES = ['630', '847', '815', '331', '224', '708', '773', '779', '872', '309'];

/** Adds a user with an invented name and contacts that nobody else has. */
export function addPerson(db: Rows, name?: string): Row {
  const user = db.add('users', { 'time-zone-id': COMPANY_TIME_ZONE });
  const serial = Number(user.id);
  const fullName =
    name ?? `${FIRST_NAMES[serial % FIRST_NAMES.length]} ${LAST_NAMES[serial % LAST_NAMES.length]}`;

  return user.set({
    name: fullName,
    'email-address': `${fullName.toLowerCase().replaceAll(' ', '.')}@example.com`,
    'mobile-number': `+1${AREA_CODES[Math.floor(serial / 100) % AREA_CODES.length]}555${String(100 + (serial % 100)).padStart(4, '0')}`,
  });
}
