const platePattern = /^([А-ЯA-Z])(\d{3})([А-ЯA-Z]{2})(\d{2,3})$/

/** А123ВС77 as it stands on the plate: "А 123 ВС" and the region "77". Null for plates of another shape. */
export function splitLicensePlate(plate: string) {
  const parts = platePattern.exec(plate.replace(/\s/g, '').toUpperCase())
  return parts && { main: parts.slice(1, 4).join(' '), region: parts[4]! }
}
