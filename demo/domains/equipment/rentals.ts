import { resource } from '@demo/engine/resource';

export const equipmentRentals = resource('equipment-rentals', {
  required: ['broker', 'equipment-classification', 'equipment-supplier'],
});
