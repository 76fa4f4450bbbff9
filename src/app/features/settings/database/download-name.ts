/** "tavro-backup-20270131_090507.zip", by the clock of this device. */
export function downloadName(start: string, ending: string, at = new Date()): string {
  const twoDigits = (value: number) => String(value).padStart(2, '0');
  // getMonth counts from zero, so January comes as 0 and needs the added 1 before it is padded to
  // "01".
  const day = [at.getFullYear(), at.getMonth() + 1, at.getDate()].map(twoDigits).join('');
  const time = [at.getHours(), at.getMinutes(), at.getSeconds()].map(twoDigits).join('');
  return `${start}-${day}_${time}.${ending}`;
}
