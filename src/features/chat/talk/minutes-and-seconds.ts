/** "65:05": the minutes go on beyond an hour, since they are what is paid for. */
export const minutesAndSeconds = (seconds: number) =>
  [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':')
