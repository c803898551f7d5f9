import { ref } from 'vue'

/** Whether all feeds play without sound. */
export const videoMute = ref(false)
